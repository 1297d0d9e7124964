namespace Harbour.Game;

/// <summary>
/// All of his fight is one thing that whoever plays does to him, without a round or a second trick: each time costs him something, and the last time is his end. He doesn't tire of it.
/// </summary>
internal abstract class WholeFight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>With so little left he has had enough.</summary>
    private const float Sliver = 0.08f;

    protected sealed override float Waits => float.MaxValue;

    protected sealed override float Glance => 0;

    public sealed override bool IsFelt => true;

    public sealed override bool ComesAgain => true;

    /// <summary>What he goes on with at once; nothing if this is his end.</summary>
    internal virtual BossTurn? Then => null;

    protected bool HasHadEnough => Guest.hpPercent <= Sliver;

    public override void End()
    {
        base.End();
        if (IsDone && Then == null && CharacterManager.Steered is { } hero)
            Mind.Lose(1, hero);
    }
}
