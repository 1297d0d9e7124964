using System.Numerics;

namespace Harbour.Game;

/// <summary>Something that a guest or a crowd is about while somebody steers. While everybody has to dance (<see cref="HomeBell"/>) it stands still, and then goes on as if nothing had been.</summary>
internal abstract class Trick
{
    /// <summary>The trick's own time. Its name hides that of the game, so that nobody who writes a trick has to think of the difference.</summary>
    protected static class Time
    {
        public static float Seconds => Engine.Time.Seconds - (HomeBell.Current?.Danced ?? 0);

        public static float Delta => Engine.Time.Delta;
    }

    /// <summary>A moment that others tell in the game's time (<see cref="FightTouch.PressedAt"/>, <see cref="EffectBossWarn.Lands"/>), in the trick's own.</summary>
    protected static float InOwnTime(float moment) => moment - (HomeBell.Current?.Danced ?? 0);

    /// <summary>These words say themselves what to do about red ground, or ask for what is done on it.</summary>
    protected static bool SaysWayOut(string? words) =>
        NeedsRed(words) || words is "TurnGiveWay" or "TurnTugOfWar" or "TurnWindsUp" or "TurnPilesUp" or "TurnMusters" or "TurnFireHim";

    /// <summary>These words ask to leave red ground: it has to be there.</summary>
    protected static bool NeedsRed(string? words) => words is "TurnStepAside" or "HomeworkForThem" or "LetThemMiss" or "BarrelComesBack";

    /// <summary>How straight somebody has to walk at whom they push, and for how long: nobody does it by brushing past.</summary>
    private const float Against = 0.6f, PushesAfter = 0.18f;

    private float pushedFor;

    /// <summary>Whoever plays walks against what stands there. Asked once a frame.</summary>
    protected bool IsWalkedInto(CharacterState hero, Vector3 place, float reach)
    {
        var isAgainst = SteeringKeys.Way != Vector2.Zero && BattleUtil.ReachPos(hero.Object.Position, place, reach) && Vector3.Dot(hero.Object.Forward, Way(hero.Object.Position, place, default)) > Against;
        pushedFor = isAgainst ? pushedFor + Time.Delta : 0;
        return pushedFor > PushesAfter;
    }

    /// <summary>Along the ground from one place to another; that way where they are the same.</summary>
    protected static Vector3 Way(Vector3 from, Vector3 to, Vector3 otherwise) => BattleUtil.Flat(to - from) is var way && way.Length() > 0.1f ? Vector3.Normalize(way) : otherwise;
}
