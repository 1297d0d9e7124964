/*
 * Fills the cells that stand for a pet in lists. Init finds the parts by name and must run before
 * anything is drawn, because Show and Draw write straight into those fields. Both kinds of cell
 * keep the pet they were given in petInfo and hand it to their callback when clicked.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A pet to choose: its level, stars, and whether it is in the team or leads it.</summary>
public abstract class PetCell : Component
{
    public Sprite icon;
    public Sprite iconFrame;
    public SceneObject isPerch;
    public SceneObject isTeam;
    public SceneObject[] starArr = new SceneObject[5];
    public Label level;
    public Layout grid;
    public PetInfo? petInfo;

    private SceneObject dot;

    /// <summary>Something can be done with the pet.</summary>
    internal bool IsWaiting
    {
        set => dot.Active = value;
    }

    /// <summary>Finds its parts; the page calls it before it shows a pet.</summary>
    public virtual void Init()
    {
        icon = GetComponent<Sprite>()!;
        iconFrame = Object.Find<Sprite>("iconFrame");
        isPerch = Object.Find("isPerch")!;
        isTeam = Object.Find("isTeam")!;
        level = Object.Find<Label>("Level");
        grid = Object.Find<Layout>("Grid");
        dot = Object.Find("RedDot")!;
        // The children are numbered from 1, so slot 0 holds "start1" and slot 4 holds "start5".
        for (var i = 0; i < starArr.Length; i++)
            starArr[i] = Object.Find($"Grid/start{i + 1}")!;
    }

    public void SetStart(int start)
    {
        // A value of 3 lights slots 0 to 2 and puts out 3 and 4; 0 lights none, and anything above
        // 5 lights all five.
        foreach (var (i, star) in starArr.Index())
            star.Active = i < start;
        grid.LayOutLater();
    }

    protected void Draw(PetInfo info)
    {
        // Without a table row the icon and frame keep their earlier pictures, while level, stars
        // and marks are still set.
        if (info.Node is { } row)
        {
            icon.Atlas = ResourceManager.Instance.GetUIAtlas(row.icon_atlas);
            icon.SpriteName = row.icon_name;
            iconFrame.SpriteName = ItemData.GetFrameByGradeType(row.grade);
        }

        level.Text = $"{info.lv}";
        SetStart(info.star);
        // A pet that has both flags shows just the team mark, so the two marks can't appear
        // together.
        isPerch.Active = info.isPerch && !info.isTeam;
        isTeam.Active = info.isTeam;
    }
}

/// <summary>A pet on the main page's list.</summary>
public sealed class UIPetItemView : PetCell
{
    public Select? slectCallBack;
    public SceneObject isSelect;
    public int index;

    public delegate void Select(PetInfo? info, int index);

    public override void Init()
    {
        base.Init();
        isSelect = Object.Find("isSelect")!;
        isSelect.Active = false;
    }

    public void OnIconBtnClick()
    {
        // The callback runs before the mark is lit, so a callback that clears the marks of the
        // cells doesn't put out this one.
        slectCallBack?.Invoke(petInfo, index);
        isSelect.Active = true;
    }

    public void Show(PetInfo? info, int index)
    {
        isSelect.Active = false;
        (petInfo, this.index) = (info, index);
        if (info != null)
            Draw(info);
    }

    private void OnClick() => OnIconBtnClick();
}

/// <summary>A pet that could join the team, or leave it.</summary>
public sealed class PetBattleItemView : PetCell
{
    public Select? slectCallBack;

    public delegate void Select(PetInfo info);

    public void Show(PetInfo? info)
    {
        petInfo = info;
        if (info != null)
            Draw(info);
    }

    public void OnIconBtnClick(SceneObject go)
    {
        // An empty cell ignores the click, as this callback takes a pet that isn't null.
        if (petInfo != null)
            slectCallBack?.Invoke(petInfo);
    }

    private void OnClick() => OnIconBtnClick(Object);
}
