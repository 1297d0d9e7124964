using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// One step of a guide: all is dark but the thing to press, a hand points at it, and somebody says why. When something else comes
/// to lie over that thing, or it is out of the picture, the dark steps aside.
/// </summary>
public sealed class UIMallScreenMask : GUIBase
{
    private const int PressTheBright = 102380, TaskLeadsAgain = 102391;
    private const float HoleSize = 112, SmallestHole = 64, FrameMargin = 12;

    /// <summary>The button that ends the guide needs so much room to either side, else it moves to the upper edge.</summary>
    private const float SkipWidth = 90, SkipHeight = 40, HeaderHeight = 329;

    /// <summary>
    /// Where a page may have room for that button: below its tabs, between title and moneys, at the lower edge, or where moneys
    /// would be.
    /// </summary>
    private static readonly Vector2[] SkipPlaces =
        [new(-556, -320), new(-248, HeaderHeight), new(-20, HeaderHeight), new(-12, -316), new(556, -320),
            new(556, HeaderHeight)];

    /// <summary>Half of the button and of what somebody says; a thing to touch that is larger is the page itself.</summary>
    private static readonly Vector2 HalfSkip = new(70, 26), HalfSpeech = new(270, 70), LargestControl = new(420, 240);
    private const float SkipPeriod = 0.4f;
    private const string Speech = "Prefab/UIPanel/UINoviceGuidePanel";

    /// <summary>How far the words stay from the edges of the screen.</summary>
    private static readonly Vector2 SpeechRoom = new(376, 280);

    private const float HandOnEdge = 36;
    private static readonly Vector2 HandRoom = new(580, 300);

    /// <summary>
    /// A hand that has found nothing to point at for so long goes, and so does one that is passed over so often.
    /// </summary>
    private const float Patience = 12;
    private const int MostMisses = 3;

    public static UIMallScreenMask? instance;

    private SceneObject MaskBtn, MaskCollider, fullScreenMask, hand, skip;
    private SceneObject? target, dialogBox;
    private HitArea? area;
    private SublineGuideStepNode? guideNode;
    private bool isHeld;
    private float shownAt;
    private int misses;
    private float skipHeight, skipAt, skipCheckedAt;
    private Vector2? skipPlace;

    /// <summary>The player sees what to press.</summary>
    public static bool IsPointing => instance.Alive() is { } mask && mask.hand.Alive() is { Active: true };

    /// <summary>What is pointed at lies on the other side of the screen than in most languages, and so do the words.</summary>
    private bool IsTurned => target.Alive()?.GetComponentBelow<Widget>() is { IsMirrored: true };

    public override UIPanelID GetUIKey() => UIPanelID.MaskPanel;

    /// <summary>Points at a target, after a while.</summary>
    public void moveHighlight(SceneObject highlight, SublineGuideStepNode step, float delay)
    {
        (target, guideNode, isHeld, misses, shownAt) = (highlight, step, false, 0, Time.Seconds);
        area = highlight.GetComponent<HitArea>() ?? highlight.GetComponentBelow<HitArea>()
            ?? highlight.GetComponentAbove<HitArea>();
        skipPlace = null;
        Show(false);
        fullScreenMask.Active = delay > 0;
        if (delay > 0)
            CallLater(Begin, delay);
        else
            Begin();
    }

    /// <summary>This step can't be left by a double tap.</summary>
    public void NoQuiteGUID()
    {
        foreach (var shade in MaskBtn.Children)
            Notices.Of(shade).DoubleClick = null;
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
        MaskBtn = Object.Find("MaskBtn")!;
        MaskCollider = Object.Find("BtnContent")!;
        fullScreenMask = Object.Find("fullScreenMask")!;
        hand = Object.Find("Hand")!;
        foreach (var shade in MaskBtn.Children)
        {
            Notices.Of(shade).Click = _ => OneClick();
            Notices.Of(shade).DoubleClick = _ => MyClick();
        }

        skip = Object.Find("Close")!;
        (skipAt, skipHeight) = (skip.LocalPosition.X, skip.LocalPosition.Y);
        Notices.Of(skip).Click = _ => ForceQuitGuide();
        if (Mirroring.CoverUIByHorizontally)
            skipAt = -skipAt;
    }

    protected override void OnFrame()
    {
        if (hand.Active)
            shownAt = Time.Seconds;
        else if (Time.Seconds - shownAt > Patience)
        {
            GoAway();
            return;
        }

        if (dialogBox == null || area == null || !area.IsActiveAndEnabled)
        {
            Show(false);
            return;
        }

        var (start, size) = area.Box();
        var middle = ScreenSpace.FromWorld(area.Object.ToWorld(new Vector3(start + size / 2, 0)));
        var touched = TouchRouter.Find(middle);
        Show(touched != null && (touched.IsBelow(area.Object) || isHeld) && !IsBehindPage(area));
        Place(middle, size);
        NotePress();
    }

    /// <summary>The words lie above the dark.</summary>
    protected override void SetDepthToTop()
    {
        base.SetDepthToTop();
        if (dialogBox != null && dialogBox.GetComponent<Panel>() is { } words)
            words.Depth = Object.GetComponent<Panel>()!.Depth + 1;
    }

    protected override void OnDoDestroy()
    {
        if (instance == this)
            instance = null;
        base.OnDoDestroy();
    }

    /// <summary>The city's screen lies below each page, also where the page takes no touches.</summary>
    private static bool IsBehindPage(HitArea area) =>
        Control.HasFullScreenUIActive() && area.Object.GetComponentAbove<MajorCityDefaultPanle>() != null;

    private void Begin()
    {
        fullScreenMask.Active = false;
        if (guideNode is not { } step || Control.CreatPrefab(Speech, Object, null) is not { } speech)
            return;
        dialogBox = speech;
        speech.GetOrAddComponent<Panel>().IsMirrored = Mirroring.CoverUIByHorizontally;
        SetDepthToTop();
        var isLeft = step.orientations == 1 == (Mirroring.CoverUIByHorizontally == IsTurned);
        speech.Find("LeftModel")!.Active = isLeft;
        speech.Find("RightModel")!.Active = !isLeft;
        speech.Find<Label>(isLeft ? "LeftModel/BG/TipsLabel" : "RightModel/BG/TipsLabel").Text =
            step.guide_content?.Replace("|", "") ?? "";
        Show(false);
    }

    /// <summary>The hole fits what is pointed at and follows it, also while its panel comes in.</summary>
    private void Place(Vector2 middle, Vector2 size)
    {
        var at = new Vector3(ScreenSpace.ToLocal(middle, Object), 0);
        var hole = Vector2.Max(size, new Vector2(SmallestHole)) * (guideNode!.touchSize > 0 ? guideNode.touchSize : 1);
        MaskBtn.LocalPosition = MaskCollider.LocalPosition = at;
        MaskBtn.LocalScale = new Vector3(hole / HoleSize, 1);
        var frame = MaskCollider.GetComponent<Sprite>()!;
        (frame.Width, frame.Height) = (hole.X + FrameMargin, hole.Y + FrameMargin);
        // On a wide button the hand lies beyond its words.
        var reach = Vector2.Min(hole, new Vector2(HoleSize)) / 2;
        if (hole.Y < HoleSize)
            reach.X = Math.Max(reach.X, hole.X / 2 - HandOnEdge);
        var corner = new Vector2(at.X, at.Y) + reach * new Vector2(1, -1);
        hand.LocalPosition = new Vector3(Vector2.Clamp(corner, -HandRoom, HandRoom), 0);
        hand.LocalAngles = new Vector3(0, 0, guideNode.zRotation);
        var away = guideNode.deviation is [var x, var y, ..] ? new Vector2(IsTurned ? -x : x, y) : Vector2.Zero;
        // Whatever opens meanwhile puts panels into a new order.
        if (dialogBox!.GetComponent<Panel>() is { } words)
            words.Depth = Object.GetComponent<Panel>()!.Depth + 1;
        dialogBox.LocalPosition = new Vector3(Vector2.Clamp(new Vector2(at.X, at.Y) + away, -SpeechRoom, SpeechRoom), 0);
        PlaceSkip(new Vector2(at.X, at.Y), hole);
    }

    /// <summary>The button that ends the guide stands where nothing of the page is, and stays there while that is so.</summary>
    private void PlaceSkip(Vector2 at, Vector2 hole)
    {
        if (!Control.HasFullScreenUIActive())
        {
            var isInTheWay = Vector2.Abs(at - new Vector2(skipAt, skipHeight)) - hole / 2 is { X: < SkipWidth, Y: < SkipHeight };
            skip.LocalPosition = new Vector3(skipAt, isInTheWay ? -skipHeight : skipHeight, 0);
            skipPlace = null;
            return;
        }

        if (skipPlace != null && Time.Seconds - skipCheckedAt < SkipPeriod)
            return;
        skipCheckedAt = Time.Seconds;
        List<(Vector2 Middle, Vector2 Half)> taken = [(at, hole / 2), (Flat(hand), new Vector2(HoleSize / 2))];
        if (guideNode!.guide_content is { Length: > 1 })
            taken.Add((Flat(dialogBox!), HalfSpeech));
        taken.AddRange(World.FindComponents<Label>()
            .Where(label => label.IsVisible && label.Text.Length > 0 && IsOfPage(label.Object)).Select(LettersOf));
        taken.AddRange(World.FindComponents<HitArea>().Where(control => IsOfPage(control.Object))
            .Select(control => BoxOf(control.Object, control.Box()))
            .Where(static box => box.Half.X * 2 < LargestControl.X && box.Half.Y * 2 < LargestControl.Y));
        if (skipPlace is not { } now || !IsFree(now))
            skipPlace = SkipPlaces.Select(static place => Mirroring.CoverUIByHorizontally ? place with { X = -place.X } : place)
                .Where(IsFree).Append(new Vector2(skipAt, HeaderHeight)).First();
        skip.LocalPosition = new Vector3(skipPlace.Value, 0);

        bool IsFree(Vector2 place) =>
            !taken.Exists(box => Vector2.Abs(box.Middle - place) - box.Half - HalfSkip is { X: < 0, Y: < 0 });
    }

    private static Vector2 Flat(SceneObject thing) => new(thing.LocalPosition.X, thing.LocalPosition.Y);

    /// <summary>The town's screen lies below the page, and can't be seen.</summary>
    private bool IsOfPage(SceneObject thing) =>
        thing.ActiveInTree && !thing.IsBelow(Object) && thing.GetComponentAbove<MajorCityDefaultPanle>() == null;

    private (Vector2 Middle, Vector2 Half) BoxOf(SceneObject thing, (Vector2 Start, Vector2 Size) box)
    {
        var (one, other) = (Here(box.Start), Here(box.Start + box.Size));
        return ((one + other) / 2, Vector2.Abs(other - one) / 2);

        Vector2 Here(Vector2 point) => ScreenSpace.ToLocal(ScreenSpace.FromLocal(point, thing), Object);
    }

    /// <summary>A line may be much shorter than the room it has.</summary>
    private (Vector2 Middle, Vector2 Half) LettersOf(Label label)
    {
        var letters = label.CharacterPositions();
        if (letters.Count == 0)
            return (new Vector2(float.MaxValue), Vector2.Zero);
        var half = new Vector2(label.PrintedFontSize / 2f);
        var from = letters.Select(static letter => letter.Position).Aggregate(Vector2.Min) - half;
        return BoxOf(label.Object, (from, letters.Select(static letter => letter.Position).Aggregate(Vector2.Max) + half - from));
    }

    private void Show(bool isShown)
    {
        MaskBtn.Active = MaskCollider.Active = hand.Active = skip.Active = isShown;
        if (dialogBox != null)
            dialogBox.Active = isShown && guideNode?.guide_content is { Length: > 0 } words && words != "0";
    }

    /// <summary>A release on the thing that was pressed is what the guide has waited for; so is the key that does the same.</summary>
    private void NotePress()
    {
        var pressed = TouchRouter.Touch.Pressed;
        var isKey = PanelKeys.Touched.Alive() is { } touched && touched.IsBelow(area!.Object);
        if ((isHeld && pressed == null || isKey) && instance == this)
        {
            SublineTaskManager.Instance.NoteDeed();
            // What the press opened may have asked for its own step already.
            if (SublineTaskManager.Instance.sublineGuideStepNode == guideNode)
                SublineTaskManager.Instance.DestroyAllGuideHand();
            else
                Control.HideGUI(GetUIKey());
        }

        isHeld = pressed != null && pressed.IsBelow(area!.Object);
    }

    /// <summary>Beside the hole: it shows itself once more.</summary>
    private void OneClick()
    {
        // Nobody is kept from the story.
        if (SublineTaskManager.Instance.isSublineGuide && UITaskItemZhuiZong.First is { IsMain: true } story
            && story.IsUnder(TouchRouter.Touch.Position))
        {
            story.QianWang();
            return;
        }

        if (PressAnother())
            return;
        misses++;
        if (misses >= MostMisses)
        {
            if (SublineTaskManager.Instance.isSublineGuide)
                Control.Tip(TaskLeadsAgain);
            GoAway();
            return;
        }

        MaskCollider.GetComponent<GrowTween>()?.PlayForward();
        Control.Tip(PressTheBright);
        Control.HideGUI(UIPanelID.UIUpgrade);
        Control.HideGUI(UIPanelID.UITaskRewardPanel);
    }

    /// <summary>
    /// Whoever presses another button of the page has plans of their own: it works, and the hand goes. Returns whether there is
    /// one.
    /// </summary>
    private bool PressAnother()
    {
        Object.Active = false;
        var button = TouchRouter.Find(TouchRouter.Touch.Position);
        Object.Active = true;
        if (button == null || button.GetComponent<GUISingleButton>() is not { isEnabled: true })
            return false;
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(GetUIKey());
        button.Send("OnClick");
        return true;
    }

    /// <summary>Nobody is held by a hand that can't be followed.</summary>
    private void GoAway()
    {
        SublineTaskManager.Instance.Leave(isLost: true);
        Control.HideGUI(GetUIKey());
    }

    private static void MyClick() => SublineTaskManager.Instance.Refuse();

    private static void ForceQuitGuide() => SublineTaskManager.Instance.Refuse();
}

/// <summary>Who says what a guide has to say.</summary>
public sealed class UINoviceGuidePanel : Component
{
    public static UINoviceGuidePanel? Instance;

    protected override void OnCreated() => Instance = this;
}
