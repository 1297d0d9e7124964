/*
 * Checks how panels are opened, hidden, closed, raised and queued through Control and GUIManager,
 * in a running game that Screen builds anew for each test. Shop and hero panels write hooks and
 * state changes as text into one static list, so that a test can compare the order of events. The
 * constructor adds the templates before any panel is asked for. Opening and closing only begin the
 * work, and part of the hooks come in later frames, so tests run the host between a call and its
 * check.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>Panels of the tests: they write down what happens to them.</summary>
public abstract class ToldPanel : GUIBase
{
    public GUISingleButton? backBtn;
    public GUISingleLabel? title;
    public GUISingleButton? deep;
    /// <summary>
    /// Static because the game builds panels from templates, so a test has no moment to hand them a
    /// list. Hooks read the field when they run and so write into the list set last.
    /// </summary>
    public static List<string> Told = [];

    /// <summary>
    /// Subscribing in the constructor catches even the first change, "Initial -&gt; Loading". The
    /// event gives the new state before the old one, and the text turns them round.
    /// </summary>
    protected ToldPanel() => StateChanged += (_, now, old) => Told.Add($"{old} -> {now}");

    /// <summary>
    /// Subscribes to message 7, which a test sends through MessageController; ReceiveData then
    /// writes "reply 7".
    /// </summary>
    protected override uint[] HearsOf => [7];

    public override void ReceiveData(uint messageID) => Told.Add($"reply {messageID}");

    protected override void SetUI(object?[]? uiParams)
    {
        // Written before the base call, so whatever that call causes stands after it in the list.
        // Null parameters give "SetUI " with nothing behind it.
        Told.Add($"SetUI {string.Join(',', uiParams ?? [])}");
        base.SetUI(uiParams);
    }

    protected override void Init() => Told.Add("Init");

    protected override void OnLoadData() => Told.Add("OnLoadData");

    protected override void ShowHandler() => Told.Add("Show");

    protected override void HideHandler() => Told.Add("Hide");

    protected override void OnDoDestroy()
    {
        Told.Add("Destroy");
        base.OnDoDestroy();
    }
}

public sealed class ShopPanel : ToldPanel
{
    public override UIPanelID GetUIKey() => UIPanelID.UIShopPanel;
}

public sealed class HeroPanel : ToldPanel
{
    public override UIPanelID GetUIKey() => UIPanelID.UIHeroList;

    /// <summary>
    /// Replaces the hook of ToldPanel, so this panel writes no "Show". It counts as full screen
    /// only once this hook has run.
    /// </summary>
    protected override void ShowHandler() => IsFullScreenUI = true;
}

public sealed class FaultyPanel : GUIBase
{
    public override UIPanelID GetUIKey() => UIPanelID.UILottery;

    protected override void SetUI(object?[]? uiParams) => throw new InvalidOperationException("no data");
}

public sealed class PanelTests : IDisposable
{
    private readonly Screen screen = new();
    /// <summary>
    /// Both names point to one new list. Heard must empty it in place, since assigning another list
    /// would part the panels from the test.
    /// </summary>
    private readonly List<string> told = ToldPanel.Told = [];

    public PanelTests()
    {
        screen.AddPanel(UIPanelID.UIShopPanel, nameof(ShopPanel),
            Screen.Node("BackBtn", "Sprite", "GUISingleButton"), Screen.Node("Title", "Label", "GUISingleSprite"),
            Screen.At(300, 0, Screen.Node("Box"), Screen.Node("Deep", "Sprite", "GUISingleButton")));
        screen.AddPanel(UIPanelID.UIHeroList, nameof(HeroPanel));
        screen.AddPanel(UIPanelID.UILottery, nameof(FaultyPanel));
    }

    private static GUIManager Panels => GUIManager.Instance;

    public void Dispose() => screen.Dispose();

    [Fact]
    public void A_panel_goes_through_its_hooks_in_order()
    {
        Open(UIPanelID.UIShopPanel, 5);
        // No frame has run yet: the parameters have arrived, but Init, Show and the loading still
        // wait.
        Assert.Equal(["Initial -> Loading", "SetUI 5"], Heard());
        screen.Host.Run(0.1f);
        Assert.Equal(["Init", "Show", "OnLoadData", "Loading -> Ready"], Heard());

        // Opening an open panel uses the same one again: no second Init is heard, while showing,
        // parameters and loading come anew with 6.
        Open(UIPanelID.UIShopPanel, 6);
        screen.Host.Run(0.1f);
        Assert.Equal(["Show", "SetUI 6", "Ready -> Loading", "OnLoadData", "Loading -> Ready"], Heard());

        MessageController.Instance.ReceiveHandle(7);
        // Hide and Show leave the panel alive and loaded, so neither a state change nor OnLoadData
        // is heard.
        Control.Hide(UIPanelID.UIShopPanel);
        Control.Show(UIPanelID.UIShopPanel);
        Assert.Equal(["reply 7", "Hide", "Show"], Heard());

        // The manager gives the panel up at once and its state runs through to None, but Hide and
        // Destroy are heard only with the next frame.
        Control.HideGUI(UIPanelID.UIShopPanel);
        Assert.Null(Control.GetUIObject(UIPanelID.UIShopPanel));
        Assert.Equal(["Ready -> Closing", "Closing -> None"], Heard());
        screen.Host.Frame();
        Assert.Equal(["Hide", "Destroy"], Heard());
    }

    [Fact]
    public void A_panel_closed_at_once_never_loads_its_data()
    {
        Open(UIPanelID.UIShopPanel);
        Control.HideGUI(UIPanelID.UIShopPanel);
        // Loading was over within 0.1 seconds in the test above, so twice that time is enough for
        // a stray OnLoadData to show itself.
        screen.Host.Run(0.2f);
        Assert.DoesNotContain("OnLoadData", told);
    }

    [Fact]
    public void Fields_find_the_children_of_their_name_and_kind()
    {
        Open(UIPanelID.UIShopPanel);
        var shop = Control.GetUI<ShopPanel>(UIPanelID.UIShopPanel)!;
        Assert.Same(shop.Object.Find("BackBtn"), shop.backBtn!.Object);
        // Title has the right name but carries a sprite wrapper, not a label. Deep has the right
        // kind but lies below Box, and the search takes in direct children alone.
        Assert.Null(shop.title);
        Assert.Null(shop.deep);
    }

    [Fact]
    public void Going_back_closes_the_latest_full_screen_panel()
    {
        // The shop is asked for twice, so it is both first and latest. Going back closes it and
        // leaves the hero panel.
        Full(UIPanelID.UIShopPanel, UIPanelID.UIHeroList, UIPanelID.UIShopPanel);
        Control.HideGUI(isCloseAllUI: false);
        Assert.Equal([UIPanelID.UIHeroList], Panels.GetAllOpenUI().Keys);

        Full(UIPanelID.UIShopPanel);
        // Closing the shop by its id leaves the hero panel as the last one, and the step back that
        // follows must not close it. Closing all does.
        Control.HideGUI(UIPanelID.UIShopPanel);
        Control.HideGUI(isCloseAllUI: false);
        Assert.Equal([UIPanelID.UIHeroList], Panels.GetAllOpenUI().Keys);
        Control.HideGUI(isCloseAllUI: true);
        Assert.Empty(Panels.GetAllOpenUI());
    }

    [Fact]
    public void Closing_others_spares_ordinary_panels_when_a_full_screen_one_opens()
    {
        Open(UIPanelID.UIShopPanel);
        Full(UIPanelID.UIHeroList);
        // The third argument asks to close the others. For a full-screen opening the ordinary shop
        // survives, hence two panels; for HalfOrChild below, the hero panel goes.
        Control.ShowGUI(UIPanelID.UIHeroList, EnumOpenUIType.Fullscreen, true, null);
        Assert.Equal(2, Panels.GetAllOpenUI().Count);
        Control.ShowGUI(UIPanelID.UIShopPanel, EnumOpenUIType.HalfOrChild, true, null);
        Assert.Equal([UIPanelID.UIShopPanel], Panels.GetAllOpenUI().Keys);
    }

    [Fact]
    public void Full_screen_panels_are_known_while_they_are_seen()
    {
        Full(UIPanelID.UIHeroList);
        // The frame lets ShowHandler run, which is where the hero panel marks itself as full
        // screen.
        screen.Host.Frame();
        var hero = Control.GetUI<HeroPanel>(UIPanelID.UIHeroList)!;
        // The manager counts the hero panel, but the hero panel asking for others leaves itself
        // out. Once hidden it is still open, yet counts for neither question.
        Assert.True(Panels.HasFullScreenUIActive() && Panels.HaveOtherFullScreenUI() && !hero.HaveOtherFullScreenUI());
        hero.Hide();
        Assert.False(Panels.HasFullScreenUIActive() || Panels.HaveOtherFullScreenUI());
    }

    [Fact]
    public void Missing_templates_and_faulty_panels_stop_nobody()
    {
        using var log = new LogLines();
        // UIMarquee has no template here: nothing opens and no error is logged. The exception of
        // the faulty panel becomes one logged error, and the shop still opens after it.
        Open(UIPanelID.UIMarquee);
        Assert.Null(Control.GetUIObject(UIPanelID.UIMarquee));
        Assert.Empty(log.Errors);
        Open(UIPanelID.UILottery);
        Assert.Contains("no data", Assert.Single(log.Errors));
        Open(UIPanelID.UIShopPanel);
        Assert.NotNull(Control.GetUIObject(UIPanelID.UIShopPanel));
    }

    [Fact]
    public void A_panel_that_went_with_its_scene_opens_anew()
    {
        Open(UIPanelID.UIShopPanel);
        // Destroys the object behind the manager's back. The manager must then answer null instead
        // of a dead panel, and build a new one when asked.
        Control.GetUIObject(UIPanelID.UIShopPanel)!.DestroyNow();
        Assert.Null(Control.GetUI<ShopPanel>(UIPanelID.UIShopPanel));
        Open(UIPanelID.UIShopPanel);
        Assert.NotNull(Control.GetUI<ShopPanel>(UIPanelID.UIShopPanel));
    }

    [Fact]
    public void The_next_panel_goes_under_the_parent_asked_for()
    {
        Open(UIPanelID.UIHeroList);
        var hero = Control.GetUIObject(UIPanelID.UIHeroList)!;
        // Set after the hero panel was opened, so that one stays under the root and the shop goes
        // below it.
        Game.SetParent(hero);
        Open(UIPanelID.UIShopPanel);
        Assert.Same(hero, Control.GetUIObject(UIPanelID.UIShopPanel)!.Parent);
        Assert.Same(screen.Root, hero.Parent);
    }

    [Fact]
    public void A_raised_panel_lies_above_all_but_the_mask()
    {
        Layer("other", 10);
        var mask = Layer("MaskPanel(Clone)", 3);
        var raised = Layer("raised", 0);
        var (first, second) = (Layer("first", 1, raised), Layer("second", -3, raised));
        Panels.Set2Top(raised.Object);
        // The raised panel goes to 20, above "other" at 10. Its children follow in steps of five
        // by their order in the tree, not by their old depths of 1 and -3. The mask goes to 1000.
        Assert.Equal([20, 25, 30, 1000], new[] { raised, first, second, mask }.Select(p => p.Depth));
    }

    [Fact]
    public void Raising_again_and_again_never_lifts_the_marquee_away()
    {
        var marquee = Layer("marquee", 0);
        // Registers the marquee under its id, so that the manager can tell it from an ordinary
        // panel.
        Panels.AddPanleID(UIPanelID.UIMarquee, marquee.Object);
        var raised = Layer("raised", 0);
        for (var i = 0; i < 100; i++)
            Panels.Set2Top(raised.Object);
        // A hundred rounds would show any depth that grows with each call. Both stay low, with the
        // marquee 50 above.
        Assert.Equal((4, 54), (raised.Depth, marquee.Depth));
    }

    [Fact]
    public void Windows_ease_in_and_out_and_answer_at_once()
    {
        Open(UIPanelID.UIShopPanel);
        var panel = Control.GetUIObject(UIPanelID.UIShopPanel)!.GetComponent<Panel>()!;
        var clicks = 0;
        screen.Host.Frame();
        // One frame into the opening the window is partly transparent and a little small, but not
        // yet done.
        Assert.InRange(panel.Alpha, 0.1f, 0.9f);
        Assert.InRange(panel.Object.LocalScale.X, 0.92f, 0.99f);
        Control.GetUI<ShopPanel>(UIPanelID.UIShopPanel)!.backBtn!.onClick = () => clicks++;
        // No pause before the tap, so it lands while the window is still easing in and must count
        // all the same.
        screen.Tap(panel.Object.Find("BackBtn")!, pause: 0);
        Assert.Equal(1, clicks);
        screen.Host.Run(0.2f);
        Assert.Equal((1, Vector3.One), (panel.Alpha, panel.Object.LocalScale));

        Control.HideGUI(UIPanelID.UIShopPanel);
        screen.Host.Frame();
        // The variable still holds its reference. The engine's == takes a destroyed component for
        // null, which Assert.Null, going by reference, would not see.
        Assert.True(panel == null);
        // What fades out is an object of its own, without panel logic or hit areas, so it can
        // neither run hooks nor take touches.
        var still = World.Find("(closing)")!;
        Assert.Empty(still.GetComponentsBelow<GUIBase>());
        Assert.Empty(still.GetComponentsBelow<HitArea>());
        screen.Host.Run(0.2f);
        // After 0.2 seconds it is invisible but still there, and HasJustLeft still holds; 0.4
        // seconds later both are over.
        Assert.Equal((0, true), (still.GetComponent<Panel>()!.Alpha, PanelExit.HasJustLeft));
        screen.Host.Run(0.4f);
        Assert.Equal((true, false), (still == null, PanelExit.HasJustLeft));
    }

    [Fact]
    public void Waiting_panels_come_once_and_in_order()
    {
        Panels.Enqueue(UIPanelID.UILevel);
        Panels.Enqueue(UIPanelID.UIPvP);
        // UILevel is waiting already, so this call adds nothing. The third Dequeue meets an empty
        // queue and gives none instead of throwing.
        Panels.Enqueue(UIPanelID.UILevel);
        Assert.Equal([UIPanelID.UILevel, UIPanelID.UIPvP, UIPanelID.none], new[] { Panels.Dequeue(), Panels.Dequeue(), Panels.Dequeue() });
    }

    /// <summary>
    /// With no parameters given, the panel gets an empty array, not null.
    /// </summary>
    private static void Open(UIPanelID id, params object?[] parameters) =>
        Control.ShowGUI(id, EnumOpenUIType.HalfOrChild, false, parameters);

    private static void Full(params UIPanelID[] ids) => Control.ShowGUI(ids, EnumOpenUIType.Fullscreen, false);

    private string[] Heard()
    {
        // Copies before clearing, so each check sees just what came since the last one.
        string[] heard = [.. told];
        told.Clear();
        return heard;
    }

    private Panel Layer(string name, int depth, Panel? parent = null)
    {
        var panel = new SceneObject(name, parent == null ? screen.Root : parent.Object).AddComponent<Panel>();
        panel.Depth = depth;
        return panel;
    }
}
