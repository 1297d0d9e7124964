/*
 * Each of the two buttons flips a flag and plays tweens to match it, forward to fold and backwards
 * to bring back. The upper button also turns in two halves, joined by a delayed call, while the
 * lower menu starts at once. When the tween carrying the callback ends, a running side-task guide
 * goes to step 2 if folded, 1 if open.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Folds the menus above and below away, and back.</summary>
public sealed class MenuFolding : Component
{
    /// <summary>
    /// Seconds from the click to the second half of the button's turn; on unfolding, the menu above
    /// waits as long.
    /// </summary>
    private const float TurnDelay = 0.4f;

    public GUISingleButton shrinkTopBtn;
    public GUISingleButton bottomChangeBtn;

    /// <summary>The whole menu above slides away, below each button by itself.</summary>
    public MoveTween topTween;
    public List<MoveTween> tweenBottomOneGroup = [];

    private Tween topBtnTween;
    private Tween bottonBtnTween;

    /// <summary>The menu above is folded away; the one below.</summary>
    public bool isShrinkTop { get; private set; }

    public bool isShrinkBottom { get; private set; }

    protected override void OnCreated()
    {
        topBtnTween = shrinkTopBtn.GetComponent<Tween>()!;
        bottonBtnTween = bottomChangeBtn.GetComponent<Tween>()!;
        shrinkTopBtn.onClick = OnShrinkTopClick;
        bottomChangeBtn.onClick = OnBottomChangeClick;
    }

    private static void Sound(bool isClosing) =>
        AudioController.Instance.PlayUISound(isClosing ? "UI_menu_closed" : "UI_menu_open", false, true);

    private void OnShrinkTopClick()
    {
        isShrinkTop = !isShrinkTop;
        Sound(isShrinkTop);
        // Drops what an earlier click left pending: with fold, unfold, fold in quick succession,
        // the old Unfold would reopen a menu marked as folded.
        CancelCalls(PointBack);
        CancelCalls(Unfold);
        if (isShrinkTop)
            topTween.PlayForward();
        CallLater(isShrinkTop ? PointBack : Unfold, TurnDelay);
        topBtnTween.PlayForward();
        // The flag is read when the tween ends, not at the click.
        topTween.Finished = () => UI_Setting.GoOnWithGuide(isShrinkTop ? 2 : 1, 0);
    }

    private void PointBack()
    {
        shrinkTopBtn.Object.LocalAngles = new Vector3(0, 0, 180);
        topBtnTween.PlayReverse();
    }

    private void Unfold()
    {
        shrinkTopBtn.Object.LocalAngles = Vector3.Zero;
        topBtnTween.PlayReverse();
        topTween.PlayReverse();
    }

    private void OnBottomChangeClick()
    {
        isShrinkBottom = !isShrinkBottom;
        Sound(isShrinkBottom);
        bottonBtnTween.Finished = () => UI_Setting.GoOnWithGuide(isShrinkBottom ? 2 : 1, 0);
        bottonBtnTween.Play(backwards: !isShrinkBottom);
        foreach (var tween in tweenBottomOneGroup)
            tween.Play(backwards: !isShrinkBottom);
    }
}
