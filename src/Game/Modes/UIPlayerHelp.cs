/*
 * Shows one row of rules as title and text, in a window that grows with the text. SetUI reads the
 * row's number, and ShowHandler fills the labels, adds the arena rewards for row 1 and then calls
 * Fit. The text has to be set first, because both the place of the rewards and the height are
 * measured from it.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How something works, in a few lines: a row of the rules, by its number.</summary>
public sealed class UIPlayerHelp : GUIBase
{
    /// <summary>These rules end with what each place earns.</summary>
    private const int Stage = 1;

    private const string Place = "GameAffiche/GameAfficheScrollView/";
    private const float Gap = 24, AroundText = 152, LeastHeight = 280, MostHeight = 560;

    public GUISingleButton BackBtn;
    public GUISingleLabel titleLab;

    private int id;

    public override UIPanelID GetUIKey() => UIPanelID.UIPlayerHelp;

    protected override void SetUI(object?[]? uiParams)
    {
        id = FerrowUtil.StringToInt($"{uiParams?.FirstOrDefault()}");
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        BackBtn.onClick = Close;
        Notices.Of(Object.Find("Mask")!).Click = _ => Close();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        var (rules, text) = (Tables.Row<RuledesNode>(id), Object.Find<Label>(Place + "GameAfficheText"));
        (titleLab.text, text.Text) = (rules?.title ?? "", rules?.content ?? "");
        var grid = Object.Find<Grid>(Place + "Grid");
        grid.Object.Active = id == Stage;
        // The copies stay in the grid, so a second showing doesn't add them again.
        if (id == Stage && grid.Object.ChildCount == 0)
            ShowRewards(grid, text);
        // Text 100 high gives 252 and is raised to 280; 300 gives 452; 500 gives 652 and is cut to
        // 560.
        Fit(id == Stage ? MostHeight : Math.Clamp(text.PrintedSize.Y + AroundText, LeastHeight, MostHeight));
        Object.Find<ScrollView>("GameAffiche/GameAfficheScrollView").ResetPosition();
    }

    private void ShowRewards(Grid grid, Label text)
    {
        var pattern = Object.Find(Place + "arenaRewardItem")!;
        foreach (var row in Tables.Rows<ArenaRewardNode>())
        {
            var made = pattern.Copy(grid.Object);
            made.Active = true;
            made.GetComponent<ArenaRewardItemView>()!.Show(row.rank, row.itemDatas);
        }

        grid.Object.LocalPosition = grid.Object.LocalPosition with { Y = ItemLook.Bottom(text) - Gap - grid.CellHeight / 2 };
        grid.LayOut();
    }

    /// <summary>
    /// A few lines need no large window. What hangs from its upper edge stays there, and the whole stays in the middle.
    /// </summary>
    private void Fit(float height)
    {
        // For a height of 280 lower is 140: the frame sits that much higher within the window and
        // the window that much lower. Y is set, not added to, so repeated calls don't drift.
        var (frame, mask, lower) = (Object.Find("Frame")!, Object.Find("Mask")!, (MostHeight - height) / 2);
        frame.GetComponent<Sprite>()!.Height = height;
        frame.LocalPosition = frame.LocalPosition with { Y = lower };
        mask.LocalPosition = mask.LocalPosition with { Y = lower };
        Object.LocalPosition = Object.LocalPosition with { Y = -lower };
    }

    private void Close() => Control.HideGUI(GetUIKey());
}
