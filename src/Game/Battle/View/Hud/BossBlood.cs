using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The bar of a boss's health, outside the story in layers: the more the boss can take, the more of them.</summary>
public class BossBlood : Component
{
    private const float TrackShare = 0.05f, GoneSeconds = 1;

    /// <summary>A great blow shakes his bar: so far, in pixels, so quickly, and for so long.</summary>
    private const float Jumps = 9, Swings = 38, JumpSeconds = 0.3f;

    /// <summary>Who has all he wants loses so much of the bar a second, until nothing is left: one sees that it was his end.</summary>
    private const float RunsOut = 0.1f;

    /// <summary>Who is nearer to the eye than this, and not at the picture's very edge, has come.</summary>
    private const float InSight = 14, Edge = 0.08f;

    /// <summary>Health from which on a boss has so many layers.</summary>
    private static readonly (int Health, int Layers)[] Layers =
    [
        (15000000, 20), (10000000, 19), (5000000, 18), (1000000, 17), (300000, 16), (80000, 15), (50000, 14), (35000, 13), (25000, 12),
        (18000, 11), (12000, 10), (8000, 9), (5000, 8), (3000, 7),
    ];

    /// <summary>From the last layer up: red, yellow, then green, blue and violet in turn.</summary>
    private static readonly string[] barColors = ["bossxuetiao-hong", "bossxuetiao-huang", "bossxuetiao-lv", "bossxuetiao-lan", "bossxuetiao-zi"];

    public Slider? FgShow, BgShow, SpTrack, SpTrackBg;

    private SceneObject? goRoot;
    private Label? namelvl, LabCount;
    private CharacterState? currentBoss;
    private int mBarCount = 1;
    private float mMaxHp = 1, trackFrom, trackTo, trackStep;
    private bool isFirstTold = true;
    private float lastLeft = 1;
    private Taken? taken;
    private float jumpLeft;
    private Vector3 rests;

    /// <summary>So much of the lower edge it takes itself, without his name.</summary>
    internal const float Height = 34;

    internal static bool IsShown => GameLibrary.bossBlood.Alive()?.goRoot.Alive() is { ActiveInTree: true };

    /// <summary>Whose health it shows.</summary>
    public CharacterState? Boss => currentBoss;

    /// <summary>The guest, wherever one sees him: also in his own game, in which he is invisible to whoever looks for somebody to strike.</summary>
    internal static CharacterState? Seen => GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } guest && guest.GetComponent<ModelRenderer>() is { Enabled: true, Object.ActiveInTree: true } ? guest : null;

    /// <summary>Shows a boss's health, or what has become of it.</summary>
    public void ShowBlood(CharacterState cs)
    {
        if (cs != currentBoss)
            Begin(cs);
        Object.Active = true;
        RefreshBlood(cs.currentHp, false);
        if (cs.currentHp < 1)
            CallLater(HideRoot, GoneSeconds);
    }

    /// <summary>Draws it anew.</summary>
    /// <param name="once">Told by the server: who comes late doesn't see the whole way down.</param>
    public void RefreshBlood(float cur, bool once)
    {
        var layer = mMaxHp / mBarCount;
        var left = Math.Min(mBarCount, (int)MathF.Ceiling(cur / layer));
        if (left > 0)
            lastLeft = Math.Min(1, cur / layer);
        trackTo = mBarCount * cur / mMaxHp;
        LabCount!.Text = left > 1 ? "x" + (left - 1).ToString(CultureInfo.InvariantCulture) : " ";
        FgShow!.Value = left < 1 ? 0 : (cur - layer * (left - 1)) / layer;
        BgShow!.Value = left > 1 ? 1 : 0;
        if (left >= 1)
            Paint(FgShow, left);
        if (left > 1)
            Paint(BgShow, left - 1);
        if (left < 1 || once && isFirstTold)
            (trackFrom, trackStep) = (trackTo, 0);
        isFirstTold &= !once;
        DrawTrack();
    }

    /// <summary>What he had left runs out in the fight itself: it is gone before the picture of his fall.</summary>
    internal void RunDown(float share) => Draw(lastLeft * share);

    /// <summary>It has run out, and one looks at him.</summary>
    internal void Clear()
    {
        GiveBack();
        HideRoot();
    }

    private void Draw(float left)
    {
        if (goRoot.Alive() is not { } bar)
            return;
        CancelCalls(HideRoot);
        bar.Active = true;
        LabCount!.Text = " ";
        (FgShow!.Value, BgShow!.Value, SpTrack!.Value, SpTrackBg!.Value) = (left, 0, 0, 0);
        Paint(FgShow, 1);
    }

    /// <summary>What he has just lost counts: one sees it from the corner of one's eye.</summary>
    internal static void Jump(CharacterState guest)
    {
        if (GameLibrary.bossBlood.Alive() is not { taken: null, goRoot: { ActiveInTree: true } bar } shown || shown.Boss != guest)
            return;
        if (shown.jumpLeft <= 0)
            shown.rests = bar.LocalPosition;
        shown.jumpLeft = JumpSeconds;
    }

    private void Swing(float left)
    {
        if (jumpLeft <= 0 || goRoot.Alive() is not { } bar)
            return;
        jumpLeft = left;
        var share = Math.Max(0, left) / JumpSeconds;
        bar.LocalPosition = rests - new Vector3(0, Jumps * share * MathF.Cos(Swings * (JumpSeconds - left)), 0);
    }

    /// <summary>He flies off with his own bar.</summary>
    internal void Take(Func<Vector3> holder)
    {
        Swing(0);
        const float size = 0.72f;
        if (taken == null && goRoot.Alive() is { Active: true } bar)
            taken = Taken.By(holder, bar, size, bar.Find("Track")?.LocalPosition ?? default);
    }

    internal void Loosen(float share) => taken.Alive()?.Loosen(share);

    internal void GiveBack()
    {
        taken.Alive()?.GiveBack();
        taken = null;
    }

    public void HideBlood()
    {
        currentBoss = null;
        HideRoot();
    }

    protected override void OnCreated()
    {
        GameLibrary.bossBlood = this;
        goRoot = Object.Find("root");
        namelvl = Object.Find("root/namelvl")?.GetComponent<Label>();
        LabCount = Object.Find("root/number")?.GetComponent<Label>();
        HideRoot();
    }

    protected override void OnFixedStep()
    {
        if (trackFrom <= trackTo)
            return;
        trackStep = Math.Max(trackStep, (trackFrom - trackTo) * TrackShare);
        trackFrom -= trackStep;
        if (trackFrom <= trackTo + 0.001f)
            (trackFrom, trackStep) = (trackTo, 0);
        DrawTrack();
    }

    /// <summary>Whoever waits further up the way has no bar yet: it comes with him.</summary>
    protected override void OnFrame()
    {
        Swing(jumpLeft - Time.Delta);
        if (currentBoss.Alive() is { isDie: false } grown && Math.Max(1, grown.maxHp) != mMaxHp)
        {
            Measure(grown); // else it would stand full until they have lost all that came on top
            RefreshBlood(grown.currentHp, false);
        }

        if (SceneBaseManager.GuestHasAllHeWants && lastLeft > 0)
            Draw(lastLeft = Math.Max(0, lastLeft - RunsOut * Time.Delta));

        if (goRoot.Alive() is { Active: false } bar && currentBoss.Alive() is { isDie: false } boss && (boss.currentHp < boss.maxHp || IsMet(boss)))
            bar.Active = true;
    }

    /// <summary>Whoever plays the story sees by one look how far they are: the whole bar is all of his health.</summary>
    private static bool IsWhole => (StoryRules.IsStory || Global.isFightGuide) && CharacterManager.IsSteered;

    private static bool IsMet(CharacterState boss) => Camera.Main?.ToViewport(boss.Object.Position) is not { } seen
        || seen is { X: > Edge and < 1 - Edge, Y: > Edge and < 1 - Edge, Z: > 0 and < InSight };

    private static void Paint(Slider bar, int layer)
    {
        if (bar.Fore is Sprite sprite)
            sprite.SpriteName = barColors[layer <= 2 ? layer - 1 : 2 + (layer - 3) % 3];
    }

    private void Begin(CharacterState cs)
    {
        currentBoss = cs;
        Measure(cs);
        trackFrom = mBarCount;
        var row = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId);
        namelvl!.Text = cs.state != Modestatus.Monster && row?.animationName is { Length: > 1 } told ? told : cs.CharData?.attrNode?.name ?? "";
        CancelCalls(HideRoot);
        HideRoot();
        Object.Find("BuffGrid")?.GetComponent<BuffIconMgr>()?.GetCharacterState(cs);
    }

    private void Measure(CharacterState cs)
    {
        var before = mBarCount;
        mMaxHp = Math.Max(1, cs.maxHp);
        mBarCount = IsWhole ? 1 : Array.Find(Layers, row => cs.maxHp > row.Health) is { Layers: > 0 } found ? found.Layers : 6;
        trackFrom *= (float)mBarCount / before;
    }

    private void HideRoot()
    {
        if (goRoot != null)
            goRoot.Active = false;
    }

    /// <summary>What was lost just now, behind the present layer, or over it while it lies in a higher one.</summary>
    private void DrawTrack()
    {
        var share = trackFrom <= 0 ? 0 : trackFrom - MathF.Floor(trackFrom) is > 0 and var part ? part : 1;
        var isHigher = MathF.Ceiling(trackFrom) > MathF.Ceiling(trackTo);
        SpTrack!.Value = share;
        SpTrackBg!.Value = share;
        if (FgShow!.Fore.Alive() is not { } front || SpTrack.Fore.Alive() is not { } lost || SpTrackBg.Fore.Alive() is not { } back)
            return;
        (lost.Depth, back.Depth) = isHigher ? (front.Depth + 2, front.Depth + 1) : (front.Depth - 1, front.Depth - 2);
    }
}
