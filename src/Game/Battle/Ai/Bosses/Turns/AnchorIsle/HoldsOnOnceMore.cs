using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He comes by himself now, his people behind him, hand in hand: one sees the whole row run along the red. The one blow that he is open for takes him by the hand, round once more, and off they all go.
/// It comes once: whoever has thrown him has only to strike him where he lands.
/// </summary>
internal sealed class HoldsOnOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>He goes round so far from the hero, so high and so flat, for so long, ever faster; and he lies where he lands for a moment.</summary>
    private const float Far = 2.1f, High = 0.55f, Flat = 0.21f, RoundSeconds = 0.85f, Stretches = 0.25f, Lies = 0.5f;

    /// <summary>So he flies.</summary>
    private const float ThrownFar = 3.3f, ThrownHigh = 0.9f, ThrownSeconds = 0.45f;
    private const int Links = 32, Thud = 3;

    /// <summary>So many come with him, so far behind each other, and so fast. They leap in from so far, and fly off so far.</summary>
    private const int Row = 4;
    private const float Apart = 0.85f, Tall = 1.2f, Runs = 14, Comes = 3, ComesHigh = 1.2f, ComesSeconds = 0.5f, FliesFar = 9, FliesHigh = 2.6f, FlySeconds = 1.2f, OneByOne = 0.12f;

    private readonly List<SceneObject> people = [];
    private Tether? chain, hands;
    private Vector3 lands;
    private float takenAt = float.MinValue, cameAt, from, round, near;
    private bool isHeld;

    private bool IsFlying => Time.Seconds < takenAt + RoundSeconds + ThrownSeconds + Lies;

    protected override bool EndsWithBlow => true;

    protected override bool IsDone => base.IsDone && !IsFlying;

    public override float? GoesRound => isHeld ? Far : null;

    public override Vector3? PulledBy(SceneObject who) => isHeld && who == CharacterManager.Steered?.Object ? Guest.Object.Position : null;

    public override bool ShowsFace => !IsFlying && base.ShowsFace;

    public override void Play()
    {
        ComeAlong();
        if (isHeld && CharacterManager.Steered is { isDie: false } hero)
            Swing(hero);
        else if (isHeld)
            LetGo();
        else if (!IsFlying)
            base.Play();
    }

    protected override string Order => "TurnLetRunPast";

    protected override float Recovers => RoundSeconds + ThrownSeconds + Lies;

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        SendOff(Guest.Object.Forward);
        cameAt = Time.Seconds;
        var back = Vector3.Normalize(BattleUtil.Flat(Guest.Object.Position - hero.Object.Position));
        for (var n = 1; n <= Row; n++)
        {
            var place = Guest.Object.Position + back * (n * Apart);
            var one = Show(HoldsOn.HisPeople, place + back * Comes, Tall);
            one.LookAt(hero.Object.Position);
            Tossed.Begin(one, () => place, ComesHigh, ComesSeconds);
            people.Add(one);
        }
    }

    /// <summary>Whom they have run over has room to get up: they run on.</summary>
    protected override void Settle()
    {
        if (CharacterManager.Steered is { } hero && hero.MarkedAt > cameAt)
            SendOff(Guest.Object.Forward);
    }

    /// <summary>Each goes where the one before it has gone.</summary>
    private void ComeAlong()
    {
        if (people.Count == 0 || Time.Seconds < cameAt + ComesSeconds)
            return;
        var before = Guest.Object.Position;
        foreach (var (n, one) in people.Index())
        {
            var way = BattleUtil.Flat(one.Position - before);
            if (isHeld)
                one.Position = Guest.Object.Position + Guest.Object.Forward * (-(n + 1) * Apart) + Vector3.UnitY * High;
            else if (way.Length() > Apart)
                one.Position = Maths.MoveTowards(one.Position, before + Vector3.Normalize(way) * Apart, Runs * Time.Delta);
            one.LookAt(before with { Y = one.Position.Y });
            before = one.Position;
        }

        hands ??= new Tether(Guest.Object.Parent!, "chain_links", Links);
        hands.Thread(Tether.On(Guest.Object, Bone.HandR), [.. people.Select(Tether.InRing)], 0, Guest.Object.Position.Y);
    }

    /// <summary>The last one flies first.</summary>
    private void SendOff(Vector3 way)
    {
        hands?.LetGo();
        hands = null;
        foreach (var (n, one) in Enumerable.Reverse(people).Index())
        {
            var lands = one.Position + Vector3.Normalize(way + Maths.RightOf(way) * (0.4f * (n - 1))) * FliesFar;
            Tossed.Begin(one, () => lands, FliesHigh, FlySeconds + n * OneByOne, 2, () => one.Destroy());
        }

        people.Clear();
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
        SendOff(-Guest.Object.Forward);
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
        SendOff(Guest.Object.Forward);
        Guest.Object.GetComponent<Tossed>().Alive()?.Destroy();
        base.End();
    }
}
