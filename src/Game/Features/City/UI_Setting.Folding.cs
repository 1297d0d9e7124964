/*
 * Folds the upper and lower menus away and back, each with its own flag, arrow button and tweens.
 * The lower menu moves at once; the upper one turns its arrow after a delay, through Forward or
 * Reverse. Finished tweens move the guide on.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The menus above and below fold away, and come back.
public sealed partial class UI_Setting
{
    private const float TurnDelay = 0.4f;

    /// <summary>Tweens of the lower buttons that run against those of the others.</summary>
    public List<Tween> tweenBottomTwoGroup = [];

    private readonly List<Tween> tweenBottomOneGroup = [];
    private Tween topTween;
    private Tween topBtnTween;
    private Tween bottonBtnTween;

    /// <summary>The menu above is folded away; the one below.</summary>
    public bool isShrinkTop { get; private set; }

    public bool isShrinkBottom { get; private set; }

    private void InitFolding()
    {
        topTween = Child<Tween>("TopTween");
        topBtnTween = shrinkTopBtn.GetComponent<Tween>()!;
        bottonBtnTween = bottomChangeBtn.GetComponent<Tween>()!;
        tweenBottomOneGroup.Clear();
        // The bag's jump tween is left out, since ShowBagTweenScale plays it by itself and folding
        // must not set it off.
        foreach (var button in new[] { bagBtn, heroBtn, equipBtn, inscriptionBtn })
            tweenBottomOneGroup.AddRange(button.Object.GetComponents<Tween>().Where(t => t != bagBtnTs));
        isShrinkTop = isShrinkBottom = false;
        shrinkTopBtn.onClick = OnShrinkTopClick;
        bottomChangeBtn.onClick = OnBottomChangeClick;
    }

    private void OnShrinkTopClick()
    {
        isShrinkTop = !isShrinkTop;
        Sound(isShrinkTop);
        // Drops a turn still pending from an earlier click; otherwise two quick clicks could leave
        // the arrow and menu in the wrong state.
        CancelCalls(Forward);
        CancelCalls(Reverse);
        // Folding starts at once, but unfolding waits 0.4 s, because Reverse plays this tween
        // back.
        if (isShrinkTop)
            topTween.PlayForward();
        CallLater(isShrinkTop ? Forward : Reverse, TurnDelay);
        topBtnTween.PlayForward();
        // Reads the flag when the tween ends, not when it was clicked: 2 for folded, 1 for open.
        topTween.Finished = () => GoOnWithGuide(isShrinkTop ? 2 : 1, 0);
    }

    private static void Sound(bool isClosing) =>
        AudioController.Instance.PlayUISound(isClosing ? "UI_menu_closed" : "UI_menu_open", false, true);

    private void Forward()
    {
        shrinkTopBtn.Object.LocalAngles = new Vector3(0, 0, 180);
        topBtnTween.PlayReverse();
    }

    private void Reverse()
    {
        shrinkTopBtn.Object.LocalAngles = Vector3.Zero;
        topBtnTween.PlayReverse();
        topTween.PlayReverse();
    }

    private void OnBottomChangeClick()
    {
        isShrinkBottom = !isShrinkBottom;
        Sound(isShrinkBottom);
        bottonBtnTween.Finished = () => GoOnWithGuide(isShrinkBottom ? 2 : 1, 0);
        bottonBtnTween.Play(backwards: !isShrinkBottom);
        // The two groups run in opposite directions, so one comes in as the other leaves.
        foreach (var tween in tweenBottomOneGroup)
            tween.Play(backwards: !isShrinkBottom);
        foreach (var tween in tweenBottomTwoGroup)
            tween.Play(backwards: isShrinkBottom);
    }
}
