using Harbour.Engine;

namespace Harbour.Game;

/// <summary>No trick, and nothing to do but fight: they stand side by side across the picture until somebody comes near, and fall soon.</summary>
internal sealed class OnlyFights : CrowdAct
{
    private const float Tall = 1.3f, Gap = 1.15f, Near = 2.6f, Waits = 2.2f, Falls = 2.4f;

    protected override string? Tip => null;

    protected override float Reads => 0.8f;

    public override int AtMost => 6;

    protected override void Begin()
    {
        Grow(Crowd, Tall);
        var (middle, way) = RowAt((Crowd.Count - 1) * Gap / 2, isNear: true);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + way * ((n - (Crowd.Count - 1) / 2f) * Gap));
    }

    protected override void Play(CharacterState hero)
    {
        foreach (var one in Crowd)
            one.pm?.RotateTo(hero.Object.Position);
        if (Since > Waits || Since > Reads && Crowd.Any(one => BattleUtil.ReachPos(one, hero, Near)))
            End();
    }

    protected override void Struck(CharacterState one, CharacterState hero) => End();

    /// <summary>Nobody has to chop at wood for long.</summary>
    protected override void OnEnd()
    {
        foreach (var one in Crowd)
            one.Paced = Falls;
    }
}
