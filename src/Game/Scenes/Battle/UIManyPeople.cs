using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's heroes at the edge of the screen: a tap steers another one.</summary>
public abstract partial class UIManyPeople : GUIBase
{
    public static UIManyPeople? instance;

    /// <summary>One for each hero of the team.</summary>
    public UIDungeonHeroIcon[] mAllHeroIcon = [];
    public BuffIconMgr[] mAllBuffIcon = [];

    public override UIPanelID GetUIKey() => UIPanelID.none;

    /// <summary>Marks the hero whom the player steers, and steers them if asked.</summary>
    public void SetMainPlayer(int index, bool isChange) => NotYet.Built("UIManyPeople.SetMainPlayer");
}

/// <summary>A hero of the team: face, health, and whether they can be steered.</summary>
public abstract partial class UIDungeonHeroIcon : GUIBase
{
    public override UIPanelID GetUIKey() => UIPanelID.none;

    public void RefreshIcon(string icon, int index, long heroId, bool isEnabled, CharacterState cs) => NotYet.Built("UIDungeonHeroIcon.RefreshIcon");

    public void RefreshHPBar(float value) => NotYet.Built("UIDungeonHeroIcon.RefreshHPBar");

    /// <summary>They won't come back in this battle.</summary>
    public void HeroDeadCantReborn() => NotYet.Built("UIDungeonHeroIcon.HeroDeadCantReborn");

    /// <summary>They have just left the field, and rest.</summary>
    public void SwitchHeroCd() => NotYet.Built("UIDungeonHeroIcon.SwitchHeroCd");

    /// <summary>Words across the face, by the text's key; 0 for none.</summary>
    public void ShowPrompt(int text) => NotYet.Built("UIDungeonHeroIcon.ShowPrompt");
}

/// <summary>The buffs of one unit as a row of icons.</summary>
public abstract partial class BuffIconMgr : Component
{
    /// <summary>Whose buffs it shows.</summary>
    public void SetUnit(CharacterState cs) => NotYet.Built("BuffIconMgr.SetUnit");
}
