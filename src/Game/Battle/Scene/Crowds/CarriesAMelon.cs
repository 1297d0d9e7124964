using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Ants carry off a melon, all of them under it, and nobody knows who steers. Whoever trips one up has it come down on the others; even then they don't let go.
/// Then they push it at whoever it was. If it misses it comes back, and bowls them over.</summary>
internal sealed class CarriesAMelon : CrowdAct
{
    private const float Size = 1.25f;

    /// <summary>So many stand in each of their two rows.</summary>
    private const int Wide = 3;

    private const float Larger = 1.33f, Gap = 0.56f, Sway = 1.3f, Pace = 0.8f, Follows = 5;

    private const float Held = 0.8f, Rocks = 7, RockPace = 8, Bob = 0.05f, FallSeconds = 0.22f, Ripples = 0.04f, Lies = 2.3f;
    private const float RollsAway = 2.6f, RollSeconds = 0.8f, SaysEvery = 4.5f, Costs = 0.4f, Left = 0.3f;

    /// <summary>They come up behind it, and lean on it; then it rolls so far beyond the hero, and needs so long for a pace.</summary>
    private const float Comes = 3.4f, GathersFor = 1.5f, AimSeconds = 1.7f, Beyond = 2.2f, SecondsOfPace = 0.13f, Lane = 0.95f;

    /// <summary>They pull it back from whoever stands at it: it needs a run-up, and one sees where it goes.</summary>
    private const float RunUp = 2.4f;

    /// <summary>Has it met nobody it bumps against the end of its way, teeters there for so long, and rolls back through them, so far and as fast; then it lies there.</summary>
    private const float Teeters = 0.45f, Back = 2.8f, BackSeconds = 0.7f, Stays = 4;

    /// <summary>Whoever steers is in nobody's way: it passes them with so much room.</summary>
    private const float HerosRoom = 0.25f;

    /// <summary>Whom it meets flies back, and aside by so much of that.</summary>
    private const float Parts = 0.9f;

    /// <summary>So often it is fun to run somebody over who doesn't move. Then they have it out with them: nobody is rid of them by standing still.</summary>
    private const int Fun = 2;

    private const float RollTurns = 90;

    private SceneObject melon = null!;
    private CharacterState last = null!;
    private Vector3 middle, ahead, way, from, to;
    private float thick, turned, rollsAt = float.MaxValue, backAt = float.MaxValue, gathersUntil;
    private bool hasMet;
    private int met;

    public override float RoomAbove => 2;

    protected override string? Tip => AreBack ? null : "TripOneUp";

    protected override SceneObject? Goal => AreBack ? null : base.Goal;

    protected override bool ComesBack => true;

    protected override int Least => Wide;

    protected override int LeastGetEven => Wide;

    /// <summary>One sees each under it.</summary>
    public override int AtMost => 2 * Wide;

    protected override void Begin()
    {
        (middle, ahead, way) = (Nearer, Ahead, Maths.RightOf(Ahead));
        Grow(Crowd, Larger);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + InRanks(n, Wide, Gap, ahead));
        melon = Show("great_melon", middle, Size);
        thick = ThirdCamera.HeightOf(melon);
        melon.Position += Vector3.UnitY * (thick + Top);
        melon.LookAt(melon.Position + ahead);
    }

    /// <summary>So high they hold it.</summary>
    private float Top => Crowd.Count == 0 ? 0 : Held * Crowd.Max(static one => ThirdCamera.HeightOf(one.Object));

    protected override void Play(CharacterState hero)
    {
        var at = middle + way * (Sway * MathF.Sin(Time.Seconds * Pace));
        for (var n = 0; n < Crowd.Count; n++)
            Station(Crowd[n], at + InRanks(n, Wide, Gap, ahead));
        var under = Crowd.Aggregate(Vector3.Zero, static (sum, one) => sum + ThirdCamera.FootOf(one.Object)) / Crowd.Count;
        melon.Position = Vector3.Lerp(melon.Position, under + Vector3.UnitY * (thick + Top + Bob * MathF.Sin(Time.Seconds * RockPace * 2)), Math.Min(1, Follows * Time.Delta));
        melon.LocalAngles = melon.LocalAngles with { Z = Rocks * MathF.Sin(Time.Seconds * RockPace) };
        if (!Speaks(SaysEvery))
            return;
        Say(Crowd[0], "WhoSteers", 1.6f, melon);
        Answer(Crowd[^1], "YouSteer", 1.6f, melon);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        Decide(FallSeconds + Lies);
        var place = melon.Position with { Y = one.Object.Position.Y + thick };
        Tossed.Begin(melon, () => place, 0, FallSeconds, 0, () => Land(one, hero));
    }

    private void Land(CharacterState one, CharacterState hero)
    {
        ThirdCamera.Shake(2);
        Rolling.Dust(melon.Position - Vector3.UnitY * thick);
        FightSounds.Tell("bowled", one);
        foreach (var (n, other) in Crowd.OrderBy(other => BattleUtil.V3ToV2Dis(other.Object.Position, melon.Position)).ToArray().Index())
        {
            Daze(other, hero, Costs, Lies - 0.2f);
            other.CallLater(() => Squashed.Begin(other, Lies - n * Ripples), n * Ripples);
        }

        Say(Crowd.Count > 0 ? Crowd[^1] : null, "UnderTheMelon", 2.5f);
        CallOff(hero);
    }

    /// <summary>It rolls off a little, away from whoever it was, and waits for them.</summary>
    private void CallOff(CharacterState hero)
    {
        var away = Way(hero.Object.Position, melon.Position, ahead);
        var place = Navigation.Nearest(melon.Position + away * RollsAway, out var ground, RollsAway) ? ground + Vector3.UnitY * thick : melon.Position;
        hero.CallLater(() =>
        {
            if (!IsOver)
                Tossed.Begin(melon, () => place, 0, RollSeconds, 1);
        }, Lies - RollSeconds);
    }

    protected override void Finish(CharacterState hero)
    {
        if (Crowd.Count == 0)
        {
            End();
            return;
        }

        ComeBack();
        gathersUntil = Time.Seconds + GathersFor;
        foreach (var one in Crowd)
            one.Keeps = Left;
        Say(Crowd[0], "PushTheMelon", GathersFor + AimSeconds, melon);
    }

    /// <summary>All of them behind it, and nobody before it who could see where it goes.</summary>
    protected override void ComeFor(CharacterState hero)
    {
        if (backAt < float.MaxValue)
        {
            RollBack(hero);
            return;
        }

        if (Crowd.Count == 0)
        {
            LieThere();
            return;
        }

        if (rollsAt == float.MaxValue)
        {
            way = Way(melon.Position, hero.Object.Position, way);
            if (BattleUtil.ReachPos(melon.Position, hero.Object.Position, RunUp) && Navigation.Nearest(melon.Position - way * (Comes * Time.Delta), out var back, 1))
                melon.Position = back + Vector3.UnitY * thick;
            if (Time.Seconds > gathersUntil)
                Aim(hero);
        }

        var seconds = Math.Max(0.5f, BattleUtil.V3ToV2Dis(from, to) * SecondsOfPace);
        var share = Math.Clamp((Time.Seconds - rollsAt) / seconds, 0, 1);
        if (share > 0)
        {
            melon.Position = Vector3.Lerp(from, to, share);
            turned += RollTurns / SecondsOfPace * Time.Delta / 2;
        }

        melon.LocalAngles = new Vector3(turned + (share > 0 ? 0 : Rocks * MathF.Sin(Time.Seconds * RockPace * 2)), Maths.Bearing(way), 0);

        var behind = melon.Position - Vector3.UnitY * thick - way * (thick + Gap * (1 + (Crowd.Count - 1) / Wide / 2f));
        RunTo(behind, share > 0 ? 1 / SecondsOfPace * 1.4f : Comes);
        if (share < 1)
            return;
        rollsAt = float.MaxValue;
        if (hasMet && ++met >= Fun)
        {
            End();
            return;
        }

        if (hasMet)
        {
            gathersUntil = Time.Seconds + GathersFor;
            Say(Crowd[0], "MelonAgain", GathersFor + AimSeconds, melon);
            return;
        }

        (backAt, from, to, last) = (Time.Seconds + Teeters, melon.Position, Navigation.Ray(melon.Position, melon.Position - way * Back, out var wall) ? wall.Position + Vector3.UnitY * thick : melon.Position - way * Back, Crowd[^1]);
        Rolling.Dust(from + way * thick);
        ThirdCamera.Shake(1);
        FightSounds.Tell("bump", last);
        Say(last, "MelonOff", Teeters + BackSeconds);
    }

    /// <summary>They are right behind it.</summary>
    private void RollBack(CharacterState hero)
    {
        var share = Math.Clamp((Time.Seconds - backAt) / BackSeconds, 0, 1);
        melon.Position = Vector3.Lerp(from, to, share);
        hero.pm?.GoRound(melon.Position, thick + HerosRoom);
        turned -= share > 0 ? RollTurns / SecondsOfPace * Time.Delta / 2 : 0;
        melon.LocalAngles = new Vector3(turned + (share > 0 ? 0 : Rocks * MathF.Sin(Time.Seconds * RockPace * 2)), Maths.Bearing(way), 0);
        foreach (var one in Crowd.Where(one => share > 0 && Vector3.Dot(melon.Position - one.Object.Position, way) < thick).ToArray())
        {
            OneStep.Note(one, last);
            FightSounds.Tell("bowled", one);
            var aside = Maths.RightOf(way) * Parts;
            SendOff(one, hero, Vector3.Dot(one.Object.Position - melon.Position, aside) < 0 ? -way - aside : aside - way);
        }

        if (share == 1)
            LieThere();
    }

    private void RunTo(Vector3 place, float pace)
    {
        foreach (var (n, one) in Crowd.Index())
        {
            Put(one, Maths.MoveTowards(one.Object.Position, place + InRanks(n, Wide, Gap, -way), pace * Time.Delta));
            one.pm?.RotateTo(one.Object.Position + way);
        }
    }

    /// <summary>A skill sends off whom it meets. While they come up to it a plain blow only rings.</summary>
    protected override void StruckAgain(CharacterState one, CharacterState hero)
    {
        if (hero.mCurSkillStatus >= SkillStatus.skill1 || (rollsAt < float.MaxValue ? IsNewBlow() : WearsOut(one, hero)))
            SendOff(one, hero, Way(hero.Object.Position, one.Object.Position, way));
        else if (rollsAt == float.MaxValue)
            one.Ring(hero);
    }

    private void Aim(CharacterState hero)
    {
        var (place, meets) = (melon.Position - Vector3.UnitY * thick, hero.Object.Position);
        var reaches = BattleUtil.V3ToV2Dis(place, meets);
        (from, to, hasMet) = (melon.Position, Navigation.Ray(place, place + way * (reaches + Beyond), out var edge) ? edge.Position + Vector3.UnitY * thick : melon.Position + way * (reaches + Beyond), false);
        rollsAt = Time.Seconds + AimSeconds - reaches * SecondsOfPace; // it is there as the red says
        AimAt(hero, Crowd[0], place, AimSeconds, isMet => hasMet = isMet, new Vector2(Lane, reaches + Beyond), Maths.Bearing(way)).Outlives = true; // it rolls, whoever has let go of it
    }

    private void LieThere()
    {
        Leave(melon, Stays);
        Decide(0);
    }
}
