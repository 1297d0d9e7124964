namespace Harbour.Game;

// When somebody begins to fight, and when it is quiet again.
public partial class SceneBaseManager
{
    /// <summary>Each raised once per change.</summary>
    public event EntryCombat? eventEntry;
    public event EndCombat? eventEnd;

    private bool isInCombat;

    public delegate void EntryCombat();

    public delegate void EndCombat();

    /// <summary>Somebody fights: told in every frame.</summary>
    public void BuriedEntryCombat()
    {
        if (isInCombat)
            return;
        isInCombat = true;
        eventEntry?.Invoke();
    }

    /// <summary>Nobody does.</summary>
    public void BuriedEndCombat()
    {
        if (!isInCombat)
            return;
        isInCombat = false;
        eventEnd?.Invoke();
    }
}
