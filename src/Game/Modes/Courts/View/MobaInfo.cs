using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lists the heroes of both sides with what they have done in the match.</summary>
public sealed class MobaInfo : Component
{
    public GUISingleButton CloseBtn = null!;
    public MobaKoInfoItem[] RedInfoItems = [], BlueInfoItems = [];

    public void RefreshInfo(List<CharacterData> blue, List<CharacterData> red)
    {
        Fill(BlueInfoItems, blue);
        Fill(RedInfoItems, red);
    }

    protected override void OnCreated() => CloseBtn.onClick = () => Object.Active = false;

    protected override void OnEnabled()
    {
        if (SceneMobaBase.instance.Alive() is { } match)
            RefreshInfo(match.herosDataBlue, match.herosDataRed);
    }

    private static void Fill(MobaKoInfoItem[] rows, List<CharacterData> heroes)
    {
        for (var i = 0; i < rows.Length; i++)
        {
            rows[i].Object.Active = i < heroes.Count;
            if (i < heroes.Count)
                rows[i].Refresh(heroes[i]);
        }
    }
}

/// <summary>What one hero has done.</summary>
public sealed class MobaKoInfoItem : Component
{
    public Sprite SpHead = null!;
    public Label LaHeroName = null!, LaPlayerName = null!, LaLv = null!, LaKill = null!, LaAid = null!, LaDeath = null!, LaMorale = null!;

    public void Refresh(CharacterData cd)
    {
        SpHead.SpriteName = (cd as HeroData)?.heroSkin?.iconName ?? cd.attrNode?.icon_name ?? "";
        LaHeroName.Text = cd.attrNode?.name ?? "";
        LaPlayerName.Text = cd.fakeMobaPlayerName;
        (LaLv.Text, LaMorale.Text) = (Words(cd.lvl), Words(cd.mobaMorale) + "%");
        (LaKill.Text, LaAid.Text, LaDeath.Text) = (Words(cd.mobaKillCount), Words(cd.mobaAidCount), Words(cd.mobaDeathCount));
    }

    private static string Words(int number) => number.ToString(CultureInfo.InvariantCulture);
}
