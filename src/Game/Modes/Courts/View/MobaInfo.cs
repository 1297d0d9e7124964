/*
 * Fills a fixed set of rows per side from the match's two hero lists whenever the board is enabled
 * during a match, then shrinks the frame to the longer list. OnCreated has to run before
 * RefreshInfo, which measures its offsets from the height and places stored there. Each row turns
 * one CharacterData into a head and texts.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lists the heroes of both sides with what they have done in the match.</summary>
public sealed class MobaInfo : Component
{
    /// <summary>From one row to the next.</summary>
    private const float RowStep = 96;

    public GUISingleButton CloseBtn = null!;

    /// <summary>As high as its rows.</summary>
    public Sprite frame = null!;

    /// <summary>What the signs mean stands below the last row.</summary>
    public SceneObject signs = null!;

    public MobaKoInfoItem[] RedInfoItems = [], BlueInfoItems = [];

    private float height;
    private Vector3 place, signsPlace;

    public void RefreshInfo(List<CharacterData> blue, List<CharacterData> red)
    {
        Fill(BlueInfoItems, blue);
        Fill(RedInfoItems, red);
        // The height of the rows that neither side needs. With five rows a side and lists of 3 and
        // 2 heroes it is 96 × (5 − 3) = 192: the frame loses 192, the board sinks by 96 and the
        // signs rise by 192. Two empty lists still count as one row. RedInfoItems needs at least
        // one row, since Math.Clamp throws when its minimum exceeds its maximum.
        var spare = RowStep * (RedInfoItems.Length - Math.Clamp(Math.Max(blue.Count, red.Count), 1, RedInfoItems.Length));
        frame.Height = height - spare;
        Object.LocalPosition = place - new Vector3(0, spare / 2, 0);
        signs.LocalPosition = signsPlace + new Vector3(0, spare, 0);
    }

    protected override void OnCreated()
    {
        (height, place, signsPlace) = (frame.Height, Object.LocalPosition, signs.LocalPosition);
        CloseBtn.onClick = () => Object.Active = false;
    }

    protected override void OnEnabled()
    {
        if (SceneMobaBase.instance.Alive() is { } match)
            RefreshInfo(match.herosDataBlue, match.herosDataRed);
    }

    private static void Fill(MobaKoInfoItem[] rows, List<CharacterData> heroes)
    {
        // Heroes beyond the last row are left out; rows beyond the last hero are hidden and keep
        // their old texts.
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
    public Label LaHeroName = null!, LaPlayerName = null!, LaLv = null!, LaKill = null!, LaAid = null!, LaDeath = null!,
        LaMorale = null!;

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
