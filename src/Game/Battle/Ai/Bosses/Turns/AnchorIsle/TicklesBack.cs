using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He has got hold of the feather, and wants to tickle whoever tickled him. Each blow loosens it in his hand, until it goes up into the air, sails down, and lands on his own nose. And it is
/// catching: all the barrels that he has brought along have to sneeze, too.
/// </summary>
internal sealed class TicklesBack(Boss_AI mind, CharacterState guest, BossActNode act) : HoldsASneeze(mind, guest, act)
{
    private const int Blows = 3;

    /// <summary>Of the pace of whoever he is after he has so much. Who lets him be so near for so long is tickled, which throws them back so far and costs so much of what they have left.</summary>
    private const float Fast = 0.85f, Reach = 1.3f, Patience = 1.5f, ThrownFar = 1.5f, ThrownSeconds = 0.4f, Costs = 0.08f, Laughs = 1.2f;

    /// <summary>A blow counts so long after the last one, and makes him stop for a moment.</summary>
    private const float Again = 0.35f, StopSeconds = 0.4f, Begins = 1;

    /// <summary>How he holds it, how large it is, and how it trembles.</summary>
    private const float High = 0.5f, Out = 0.5f, Beside = 0.95f, Size = 1.9f, Trembles = 14, TremblePace = 16, Leans = 40, Turns = 0.3f;

    /// <summary>It goes up for so long, so many of his heights, and sails down from side to side. Then nothing happens, for a moment.</summary>
    private const float UpSeconds = 0.6f, SkyHigh = 1.35f, SailSeconds = 1.9f, Sways = 0.75f, Often = 1.6f, HoldSeconds = 0.9f, Nose = 0.68f;

    /// <summary>They stand around his floor, so far from its middle, and go up one after the other.</summary>
    private const int Barrels = 7;
    private const float Far = 3, Small = 0.8f, First = 0.25f, Next = 0.16f, RocketSeconds = 0.7f, RocketHigh = 1.5f;

    private const string Little = "gw_042", Bang = "Effect/Prefabs/monster/gw_042/skill1", Confetti = "Effect/Prefabs/Gear/band";

    private readonly List<SceneObject> barrels = [];
    private SceneObject feather = null!;
    private Vector3 knockedFrom, thrown;
    private float struckAt, nearFor, thrownAt = float.MinValue, knockedAt = float.MaxValue;
    private int blows, side = 1;

    public override (float Done, int All) Progress => (blows, Blows);

    protected override string Tip => "TurnTicklesBack";

    protected override float Waits => IsLoose ? 30 : 16;

    public override bool IsThere => !IsLoose;

    public override bool ShowsFace => !HasSneezed;

    public override float RoomAbove => IsLoose ? 0.8f : 0; // until then his words stand there, and not on the feather

    public override Vector3? GoesTo => !IsLoose && Since > Begins && Time.Seconds > Math.Max(struckAt + StopSeconds, thrownAt + Laughs) ? CharacterManager.Steered?.Object.Position : null;

    /// <summary>He doesn't have it any more.</summary>
    private bool IsLoose => knockedAt < float.MaxValue;

    private Vector3 OnHisNose => Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * Nose) - IntoPicture * Out;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.LeaveFloor();
        Guest.OnBeAttack += Loosen;
        feather = Show("great_feather", Guest.Object.Position, Size);
        for (var n = 0; n < Barrels; n++)
        {
            barrels.Add(Show(Little, Around(Maths.Bearing(IntoPicture) + (n - (Barrels - 1) / 2f) * 32, Far), Small));
            barrels[n].LookAt(Middle with { Y = barrels[n].Position.Y });
        }
    }

    public override void Play()
    {
        Redden(IsLoose ? 1 + 2 * Math.Clamp((Time.Seconds - knockedAt - UpSeconds) / SailSeconds, 0, 1) : 0.3f);
        if (HasSneezed)
        {
            Fly();
            return;
        }

        if (IsLoose)
        {
            Sail(Time.Seconds - knockedAt);
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Guest.Haste = Fast * hero.moveSpeed / Guest.moveSpeed;
        var way = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        Hold(way.Length() > 0.1f ? Vector3.Normalize(way) : Guest.Object.Forward);
        if (Time.Seconds < thrownAt + ThrownSeconds)
            hero.pm!.FastMove(thrown * (Time.Delta / ThrownSeconds), false);
        else if (Since > Begins && Time.Seconds > thrownAt + Laughs && way.Length() < Reach)
            nearFor += Time.Delta;
        if (nearFor > Patience)
            Tickle(hero, way);
    }

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Loosen;
        feather.Destroy();
        foreach (var barrel in barrels)
            barrel.Alive()?.Destroy(HasSneezed ? 1.5f : 0); // the last ones still fly
    }

    /// <summary>It points at whoever he is after, and beside him, where it hides nobody's face.</summary>
    private void Hold(Vector3 way)
    {
        var right = Maths.RightOf(IntoPicture);
        var aside = Vector3.Dot(way, right);
        if (MathF.Abs(aside) > Turns)
            side = MathF.Sign(aside);
        feather.Position = Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * High) + right * (side * Beside) - IntoPicture * (Out / 2);
        feather.LookAt(feather.Position - IntoPicture);
        feather.Angles += new Vector3(0, 0, side * -Leans + (Trembles + blows * 8) * MathF.Sin(Time.Seconds * TremblePace));
    }

    private void Tickle(CharacterState hero, Vector3 way)
    {
        (thrownAt, nearFor) = (Time.Seconds, 0);
        thrown = (way.Length() > 0.1f ? Vector3.Normalize(way) : Guest.Object.Forward) * ThrownFar;
        Hurt(hero, hero.currentHp * Costs);
        FightWords.Say(hero.Object, TI18N.GetLang("HeroSneezes"), WordsSeconds);
        FightSounds.Tell("bowled", hero);
        Pose("laugh");
    }

    private void Loosen(CharacterState attacker)
    {
        if (IsLoose || Since < Begins || attacker != CharacterManager.Steered || Time.Seconds < struckAt + Again)
            return;
        (struckAt, nearFor) = (Time.Seconds, 0);
        FightSounds.Tell("critical", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Pose("stagger");
        if (++blows < Blows)
            return;
        (knockedAt, knockedFrom) = (Time.Seconds, feather.Position);
        (Guest.Invincible, Guest.Invisible) = (true, true);
        Mind.PutUp(Guest.Object.Position);
        FightSounds.Tell("spring", Guest);
        Mind.CallLater(() => Say("FeatherComesDown", SailSeconds), UpSeconds);
    }

    /// <summary>Up, and down from side to side, and everybody looks on.</summary>
    private void Sail(float since)
    {
        Guest.Object.LookAt(Guest.Object.Position - IntoPicture);
        var top = OnHisNose + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * (SkyHigh - Nose));
        var down = Math.Clamp((since - UpSeconds) / SailSeconds, 0, 1);
        var sway = MathF.Sin(down * Often * MathF.Tau) * (1 - down);
        feather.Position = since < UpSeconds ? Vector3.Lerp(knockedFrom, top, Maths.Smooth(since / UpSeconds)) : Vector3.Lerp(top, OnHisNose, down) + Maths.RightOf(IntoPicture) * (Sways * sway);
        feather.LookAt(feather.Position - IntoPicture);
        feather.Angles += new Vector3(0, 0, since < UpSeconds ? since * 900 : 90 + 35 * sway);
        if (since < UpSeconds + SailSeconds + HoldSeconds)
            return;
        feather.Active = false;
        Sneeze();
        foreach (var (n, barrel) in barrels.Index())
            Mind.CallLater(() => Catch(barrel), First + n * Next);
    }

    /// <summary>It is catching.</summary>
    private void Catch(SceneObject barrel)
    {
        if (barrel.Alive() == null)
            return;
        var top = barrel.Position + Vector3.UnitY * RocketHigh;
        Rolling.Dust(barrel.Position);
        FightSounds.Tell("spring", Guest);
        Tossed.Begin(barrel, () => top, 0, RocketSeconds, 2, () =>
        {
            EffectPool.Instance.Show(Bang, top, 1.5f);
            EffectPool.Instance.Show(Confetti, top, 1.5f);
            FightSounds.Tell("cannon", Guest);
            barrel.Active = false;
        });
    }
}
