/*
 * Describes one chart of the expedition and starts or resumes it. RefreshPanel keeps the given
 * node, fills in its texts, winds and loot, and sets the button; OnChallenge then checks the
 * attempts left, makes the chart the chosen one and has UIExpeditionMgr load its map.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>What a corner of the map is like, what blows there, and what it gives.</summary>
public sealed class UIExpeditionPassType : GUIBase
{
    private const string Level = "CW_CW_003", NoneLeft = "UI_YZ_026";

    /// <summary>From easy to masterly: word, colour, ribbon.</summary>
    private static readonly (string Text, Colour Colour, string Ribbon)[] Difficulties =
    [
        ("FB_n_00383", Colour.White, "jiandanbiaoqian"), ("FB_n_00384", Colour.White, "putongbiaoqian"),
        ("FB_n_00385", Colour.White, "kunnanbiaoqian"), ("FB_n_00386", Colour.White, "dashijibiaoqian"),
    ];

    public GUISingleButton challengeBtn;
    public Label passtype, passBuff, passReward, challengeLabel, passName, level, type, des, difficult;
    public Sprite difficultBG;
    public GUISingleMultList itemParent, buffParent;

    private SceneNode? node;

    public override UIPanelID GetUIKey() => UIPanelID.UIExpeditionPassType;

    public void RefreshPanel(SceneNode scenceNode, int difficulty, string passType)
    {
        node = scenceNode;
        // The difficulty is an index from 0 to 3, and 2 gives the ribbon "kunnanbiaoqian". Any
        // other number throws.
        var (text, colour, ribbon) = Difficulties[difficulty];
        (difficult.Text, difficult.Colour, difficultBG.SpriteName) = (FerrowUtil.GetLanguageConfigValue(text), colour, ribbon);
        (passName.Text, des.Text, type.Text) = (node.SceneName, node.Info, passType);
        level.Text = FerrowUtil.WithLevel(FerrowUtil.GetLanguageConfigValue(Level), node.pass_lv);
        Show(buffParent, WindItem.Of(node.buff?.Select(static wind => (int)wind)));
        // A chart without a loot row shows an empty list. Loot entries without values are dropped,
        // and of the others only the first value is used.
        var things = DatasManager.Instance.GetData<LootData>(node.drop)?.show ?? [];
        Show(itemParent, [.. things.Where(static thing => thing.value.Count > 0)
            .Select(static thing => new ItemData(thing.value[0]))]);
        challengeBtn.onClick = OnChallenge;
    }

    private static void Show(GUISingleMultList list, ItemData[] things)
    {
        list.InSize(things.Length, things.Length);
        list.Info(things);
    }

    private void OnChallenge()
    {
        if (node == null)
            return;
        // With no attempts left, only the chart already being sailed can be entered. If that is
        // 40112, choosing it passes, while 40122 brings the tip.
        if (UIExpeditionMgr.rtime <= 0 && UIExpeditionMgr.fightingDungeonID != node.SceneId)
        {
            Control.Tip(FerrowUtil.GetLanguageConfigValue(NoneLeft));
            return;
        }

        // Must come before LoadData, which asks for the map of exactly this chart.
        UIExpeditionMgr.fightingDungeonID = (int)node.SceneId;
        UIExpeditionMgr.Instance.LoadData();
    }
}
