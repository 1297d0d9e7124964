using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He comes by himself now, and still holds on: the one blow that he is open for takes him by the hand, round once more, and off he goes.</summary>
internal sealed class HoldsOnOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>He goes round so far from the hero, so high and so flat, for so long, ever faster; and he lies where he lands for a moment.</summary>
    private const float Far = 2.1f, High = 0.55f, Flat = 0.21f, RoundSeconds = 0.85f, Stretches = 0.25f, Lies = 0.5f;

    /// <summary>So he flies.</summary>
    private const float ThrownFar = 3.3f, ThrownHigh = 0.9f, ThrownSeconds = 0.45f;
    private const int Links = 32, Thud = 3;

    private Tether? chain;
    private Vector3 lands;
    private float takenAt = float.MinValue, from, round, near;
    private bool isHeld;

    private bool IsFlying => Time.Seconds < takenAt + RoundSeconds + ThrownSeconds + Lies;

    public override float? GoesRound => isHeld ? Far : null;

    public override Vector3? PulledBy(SceneObject who) => isHeld && who == CharacterManager.Steered?.Object ? Guest.Object.Position : null;

    public override bool ShowsFace => !IsFlying && base.ShowsFace;

    public override void Play()
    {
        if (isHeld && CharacterManager.Steered is { isDie: false } hero)
            Swing(hero);
        else if (isHeld)
            LetGo();
        else if (!IsFlying)
            base.Play();
    }

    protected override void GiveWay(CharacterState hero)
    {
        Mind.EndRest();
        chain = new Tether(Guest.Object.Parent!, "chain_links", Links);
        lands = FreeBeside(hero, ThrownFar);
        var way = BattleUtil.Flat(Guest.Object.Position - hero.Object.Position);
        (isHeld, takenAt, from, near) = (true, Time.Seconds, Maths.Bearing(way), way.Length());
        round = 360 + (Maths.Bearing(BattleUtil.Flat(lands - hero.Object.Position)) - from + 720) % 360;
        Mind.PutUp(Guest.Object.Position);
        FightSounds.Tell("haul", Guest);
    }

    private void Swing(CharacterState hero)
    {
        var since = Time.Seconds - takenAt;
        var (gone, stretched) = (Math.Min(1, since / RoundSeconds), Math.Min(1, since / Stretches));
        var way = Maths.Towards(from + round * MathF.Pow(gone, 1.5f));
        Guest.Object.Position = hero.Object.Position + way * Maths.Lerp(near, Far, stretched);
        Guest.Object.LookAt(hero.Object.Position);
        hero.Object.LookAt(hero.Object.Position + way);
        Mind.Roll(-way, Flat * stretched + 0.0001f, High * stretched);
        Repeat(Guest.Object, "swung");
        Repeat(hero.Object, "pulls", isQuick: true);
        chain!.Span(Tether.InHands(hero.Object), Tether.On(Guest.Object, Bone.HandL), 0, Middle.Y);
        if (gone == 1)
            Throw();
    }

    private void Throw()
    {
        LetGo();
        FightSounds.Tell("rush", Guest);
        var place = lands;
        Tossed.Begin(Guest.Object, () => place, ThrownHigh, ThrownSeconds, 0, () =>
        {
            if (IsOver || Guest.isDie)
                return;
            Mind.Roll(Vector3.UnitZ, 0);
            Mind.Move(place);
            Mind.Crash(Thud);
        });
    }

    private void LetGo()
    {
        isHeld = false;
        chain?.LetGo();
    }

    public override void End()
    {
        LetGo();
        Guest.Object.GetComponent<Tossed>().Alive()?.Destroy();
        base.End();
    }
}
