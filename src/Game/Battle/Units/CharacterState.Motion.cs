using Harbour.Engine;

namespace Harbour.Game;

// How the unit moves, and what it tells about it.
public sealed partial class CharacterState
{
    /// <summary>Who wants to know what this unit does: gets the message's key and the unit's data id.</summary>
    [NotContent] public Action<string, long>? StateMessages;

    public SkillStatus mCurSkillStatus;

    /// <summary>Another unit has drawn this one's anger.</summary>
    public bool ridicule;
    public float animSpeed = 1;
    public float moveSpeed = 1;
    public float moveInitSpeed = 1;

    /// <summary>How many lines the hero can say.</summary>
    public int mAmountDlg = 1;

    private PlayerMotion? motion;
    private string mMobaName = "";

    public PlayerMotion? pm
    {
        get
        {
            if (motion == null)
                motion = GetComponent<PlayerMotion>();
            return motion;
        }
    }

    /// <summary>The present spell needs a target and carries the unit to it.</summary>
    internal bool IsSpellBoundToTarget { get; set; }

    /// <summary>The model's name without its variant: "boss_023" for "boss_023_a(Clone)".</summary>
    public string GetMobaName()
    {
        if (mMobaName.Length > 0)
            return mMobaName;
        var name = Name.Contains("(Clone)", StringComparison.Ordinal) ? Name.Replace("(Clone)", "", StringComparison.Ordinal).Trim() : Name;
        var parts = name.Split('_');
        return mMobaName = parts.Length > 1 ? parts[0] + "_" + parts[1] : name;
    }

    public void BattleStateMessageFun(string message)
    {
        if (CharData is not null)
            StateMessages?.Invoke(message, CharData.id);
    }
}
