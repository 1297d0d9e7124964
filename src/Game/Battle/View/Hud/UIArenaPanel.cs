using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two teams that fight by themselves: their names, their heroes, and the clock between them.</summary>
public sealed class UIArenaPanel : Component
{
    public Label mName, dName;
    public Sprite[] nameSprite = [];

    /// <summary>Own heroes and the others, by their seats.</summary>
    public List<TeamIcon> mIcon = [], dIcon = [];

    public BattleCDandScore ArenaCD;

    /// <summary>Says that the player may name a target.</summary>
    public Sprite orders;

    /// <summary>Tells who fights: the player, and somebody else.</summary>
    public void RefreshName(int lvl, string name)
    {
        HideNamePanel(true);
        var self = playerData.GetInstance().selfData;
        mName.Text = NameOf(self.level, 101812, self.playeName);
        dName.Text = NameOf(lvl, 101813, name);
    }

    public void HideNamePanel(bool isEnable)
    {
        mName.Enabled = dName.Enabled = isEnable;
        foreach (var plate in nameSprite)
            plate.Enabled = isEnable;
    }

    private static string NameOf(int level, int between, string name) =>
        level.ToString(CultureInfo.InvariantCulture) + TI18N.GetLang(between) + Label.Escape(name);
}
