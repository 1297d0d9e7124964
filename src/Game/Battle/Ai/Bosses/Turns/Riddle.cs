namespace Harbour.Game;

/// <summary>
/// A turn to which there is an answer. Whoever finds it has outwitted him (Mind.Outwit), and nearly won; for all others he goes on as before. Auto has nothing of it.
/// </summary>
internal abstract class Riddle(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const float PleasedSeconds = 2;

    /// <summary>So many seconds he waits for the answer.</summary>
    protected abstract float Waits { get; }

    protected sealed override float Longest => CharacterManager.IsSteered ? Waits : 0;

    public override bool IsTrick => true;

    /// <summary>Nobody has found out, and he is pleased with himself.</summary>
    protected void Boast(string text, float seconds)
    {
        if (!CharacterManager.IsSteered)
            return;
        Say(text, seconds);
        Mind.Gloat(PleasedSeconds);
    }
}
