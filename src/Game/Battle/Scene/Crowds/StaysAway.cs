namespace Harbour.Game;

/// <summary>Nobody comes: one good joke before a guest is better than two.</summary>
internal sealed class StaysAway : CrowdAct
{
    protected override string? Tip => null;

    protected override int Least => 1;

    public override int AtMost => 0;

    protected override void Play(CharacterState hero) { }
}
