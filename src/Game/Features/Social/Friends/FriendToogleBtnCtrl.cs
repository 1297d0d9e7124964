/*
 * Drives the header of one contact group: title, count, arrow, and the grid that unfolds beneath
 * it. Init assigns the group, a click flips isShow, ShowSelf animates the change, and Refrensh
 * fills or empties the grid through the contacts view. Parts are looked up by name on first use,
 * so Init and Refrensh may run before OnCreated.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A group of the contacts, which opens and closes: friends, followed players, or those who are shut out.</summary>
public sealed class FriendToogleBtnCtrl : Component
{
    private const int Friends = 100697, Followed = 102249, Shut = 100699;
    private const float Quarter = 90;

    private SceneObject mark, arrowSp;
    private Label titleLabel, countLabel;
    private Tween[] tweens = [];

    [NotContent] public Grid grid;
    [NotContent] public FriendState state;

    /// <summary>The group is open.</summary>
    [NotContent] public bool isShow;

    private static UIFriendPanelMgr Host => UIFriendPanelMgr.Instance!;

    public void Init(FriendState state, string count)
    {
        Find();
        // Any state but Friend and Stranger gets the title of the third group.
        this.state = state;
        countLabel.Text = count;
        titleLabel.Text = TI18N.GetLang(state switch
        {
            FriendState.Friend => Friends,
            FriendState.Stranger => Followed,
            _ => Shut,
        });
    }

    /// <summary>Shows what the group holds now.</summary>
    public void Refrensh()
    {
        Find();
        FerrowUtil.HideItem(grid);
        if (isShow)
            Host.contectPanelCtrl.CreateItem(state, grid);
        mark.Active = isShow;
        // Comes last, because the headers' places depend on which rows are now shown.
        Host.contectPanelCtrl.SetBtnPos();
    }

    public void OnBtnClick(SceneObject go)
    {
        var view = Host.contectPanelCtrl;
        Host.CancelSelect(null, 0);
        view.HideTalk();
        if (state == FriendState.BlackList)
            view.ShowBlackPanel();
        // Flipped before the two calls, as Refrensh reads it to decide whether to create rows.
        isShow = !isShow;
        ShowSelf(isShow);
        Refrensh();
    }

    public void ShowSelf(bool isShowSelf)
    {
        mark.Active = isShowSelf;
        // The turn is added to the present one: -90 on opening, +90 on closing, which cancel out.
        // Calls must therefore alternate; two openings in a row would leave the arrow at -180.
        arrowSp.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ,
            float.DegreesToRadians(isShowSelf ? -Quarter : Quarter));
        Play(isShowSelf);
    }

    protected override void OnCreated() => Find();

    private void Play(bool b)
    {
        foreach (var tween in tweens)
        {
            if (b)
                tween.PlayForward();
            else
                tween.PlayReverse();
        }
    }

    private void Find()
    {
        // The mark stands for all the parts: once it is found, neither search nor click handler is
        // set up again.
        if (mark != null)
            return;
        (mark, arrowSp) = (Object.Find("mark")!, Object.Find("arrowSp")!);
        (titleLabel, countLabel) = (Object.Find<Label>("title"), Object.Find<Label>("countLabel"));
        grid = Object.Find<Grid>("Tween/grid");
        tweens = [.. Object.Find("Tween")!.GetComponents<Tween>()];
        Notices.Of(Object).Click = OnBtnClick;
    }
}
