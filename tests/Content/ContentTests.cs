/*
 * Reads the pack's models, templates, tables and messages with the game's own loaders and checks
 * that they fit together. Tests that need rows call LoadTables first, which runs the host until
 * loading is done, and then query the shared tables. LogLines collects errors from the start of
 * each test, so several tests end by asking that none were written. Many checks put the path or id
 * in their message, which leads to the row at fault.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Oremond;
using PB_Datas;

namespace Harbour.Content.Tests;

/// <summary>What the pack holds, read as the game reads it.</summary>
public sealed class ContentTests : IDisposable
{
    private readonly Host host = TestGame.Start();
    private readonly PackIndex pack = new(TestPack.Folder);
    private readonly LogLines log = new();

    public void Dispose()
    {
        log.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Heroes_look_at_whom_they_strike()
    {
        const float aside = 50;
        // One pose is enough, since each Sample is read before the next one fills it.
        var pose = new Pose();
        var away = new List<string>();
        foreach (var name in pack.Paths.Where(static path => path.StartsWith("models/yx_", StringComparison.Ordinal)))
        {
            foreach (var blow in Resources.Load<Model>(name)!.Clips.Values.Where(static clip => clip.Name.StartsWith("attack", StringComparison.Ordinal)))
            {
                // Pairs every look of a blow with every moment at which it hits, because one blow
                // may have several of both.
                foreach (var (look, lands) in blow.Looks.SelectMany(look => blow.Moments.Where(static moment => moment.Deed == PoseDeed.Hit).Select(moment => (look, moment.Time))))
                {
                    look.Sample(lands, pose);
                    // The pattern compares the turn of the head without its sign and keeps it in
                    // by for the message. Exactly 50 still passes.
                    if (MathF.Abs(pose[Track.Head].Y) is > aside and var by)
                        away.Add($"{name} {look.Name} {by:0}");
                }
            }
        }

        // Cases are gathered first, so one run names all of them.
        Assert.True(away.Count == 0, string.Join('\n', away));
    }

    [Fact]
    public void Every_template_loads_without_a_complaint()
    {
        foreach (var path in pack.Paths.Where(p => pack.FileOf(p)!.EndsWith(".tree", StringComparison.Ordinal)))
            Assert.NotNull(Resources.Load<SceneObject>(path));
        Assert.True(log.Errors.Count == 0, string.Join('\n', log.Errors.Distinct()));
    }

    [Fact]
    public void Rows_of_bound_lists_draw_above_the_page_they_stand_on()
    {
        foreach (var path in pack.Paths.Where(p => pack.FileOf(p)!.EndsWith(".tree", StringComparison.Ordinal)))
        {
            var template = Resources.Load<SceneObject>(path)!;
            // Only lists whose row is kept somewhere other than directly under the list are
            // checked. Lists without a row are skipped.
            foreach (var list in template.GetComponentsBelow<ItemsBinding>(withInactive: true).Where(list => list.Row != null && list.Row.Parent != list.Object))
            {
                var panel = list.Object.GetComponentAbove<Panel>();
                // The page means the widgets above the list in the tree that belong to the same
                // panel. Widgets of other panels are left out.
                var page = template.GetComponentsBelow<Widget>(withInactive: true)
                    .Where(widget => widget.Object.GetComponentAbove<Panel>() == panel && list.Object.IsBelow(widget.Object)).Select(widget => widget.Depth);
                // The list's depth must cover the whole spread of the page: widgets at depths 2, 5
                // and 9 ask for at least 7. With no such widget the spread is 0.
                Assert.True(list.Depth >= page.DefaultIfEmpty().Max() - page.DefaultIfEmpty().Min(), $"{path}: rows of {list.Object.Name} lie behind it");
            }
        }
    }

    [Fact]
    public void Every_table_loads_without_a_complaint()
    {
        DataDefine.isPrintDebugInfo = DebugLevel.Exception;
        LoadTables();
        // Must come after loading and before the count, or these lines would be taken for
        // complaints.
        log.Errors.RemoveAll(line => line.Contains("hero_id  111")); // tells of each hero that was read
        Assert.True(log.Errors.Count == 0, string.Join('\n', log.Errors.Distinct()));
    }

    [Fact]
    public void Messages_of_the_pack_are_written_as_the_game_writes_them()
    {
        var model = ProtobufProxy.Instance.serializer;
        foreach (var (name, bytes) in AssetBundle.Read(Resources.Bytes("pbdatum.vorrel")!))
        {
            // Message types end in table or Datatable, so the second name is tried when the first
            // finds nothing.
            var type = typeof(ConfigRow).Assembly.GetType($"PB_Datas.{name}table") ?? typeof(ConfigRow).Assembly.GetType($"PB_Datas.{name}Datatable");
            var again = new MemoryStream();
            // Reading and writing again must give the same bytes. A field that the type lacks or
            // writes differently shows up as a difference.
            model.Serialize(again, model.Deserialize(new MemoryStream(bytes), null, type));
            Assert.True(bytes.AsSpan().SequenceEqual(again.ToArray()), name);
        }
    }

    [Fact]
    public void The_game_finds_its_rows_and_after_a_change_of_language_their_new_texts()
    {
        LoadTables();
        Assert.Equal("Hilke", HeroName());
        Assert.Equal(1, DatasManager.Instance.GetData<HeroPbData>(201000100)!.released);
        Assert.NotEmpty(QvDataNodeTable<SceneMapNode>.GetSingleton().DataNodeLists!["LGhuangyuanTable"]);
        // Kept for the comparison after the second load, which must neither lose rows nor add them
        // twice.
        var items = GameLibrary.Instance().ItemStateList.Count;

        // Language, texts and rows are static and outlast a load. They are reset before LoadTables
        // runs again, so that what is found afterwards comes from the second load.
        DataDefine.languageType = LanguageType.chinese;
        ChangeLanguage.isInit = true;
        Global.languageConfigDic = null;
        GameLibrary.Instance().ItemStateList.Clear();
        DatasManager.Instance.ClearDatum();
        LoadTables();

        Assert.Equal("希尔克", HeroName());
        Assert.Equal(items, GameLibrary.Instance().ItemStateList.Count);
        Assert.Empty(log.Errors);

        static string? HeroName() => QvDataNodeTable<HeroAttrNode>.GetSingleton().FindDataByType(201000101)?.name;
    }

    [Fact]
    public void Every_hand_of_a_guide_points_at_something_and_what_is_said_fits_beside_it()
    {
        LoadTables();
        // Shared by all steps, so a panel that many steps point into is copied only once.
        var panels = new Dictionary<string, SceneObject>();
        foreach (var (id, step) in QvDataNodeTable<SublineGuideStepNode>.GetSingleton().DataNodeList!)
        {
            var control = Control(step.step_path!, panels);
            Assert.True(control is not null, $"{id}: {step.step_path}");
            if (step.guide_content == "0" || control.Position == Vector3.Zero || control.Parent.Alive()?.GetComponent<Grid>() is not null) // levels of the map, tasks and what a list lays out find their place later
                continue;
            // The box stands at the control's position plus the step's offset and may lie up to
            // 380 from the middle across and 296 up or down. A control at X 300 with an offset of
            // 100 gives 400 and fails.
            var (x, y) = (control.Position.X + step.deviation![0], control.Position.Y + step.deviation[1]);
            Assert.True(MathF.Abs(x) <= 640 - 260 && MathF.Abs(y) <= 360 - 64, $"{id}: the box stands at {x}, {y}");
        }
    }

    [Fact]
    public void Rows_that_lead_to_a_panel_lead_to_one_that_opens()
    {
        LoadTables();
        int[] panels =
        [
            .. QvDataNodeTable<DailyTasksNode>.GetSingleton().DataNodeList!.Values.Select(static task => task.leave_for),
            .. DatasManager.Instance.GetDatas<ItemFromData>()!.Select(static way => way.gotoPage),
            .. QvDataNodeTable<ShowTipNode>.GetSingleton().DataNodeList!.Values.Select(static tip => tip.showPanelId),
        ];
        const int topUpGifts = 10000; // one of several panels, as far as the player has come
        // Except also drops repeats, so each panel is loaded once. Besides existing, the prefab
        // must carry a GUIBase on its top object.
        foreach (var panel in panels.Except([0, topUpGifts]))
            Assert.True(Resources.Load<SceneObject>(GUIManager.GetPrefabPathFromKey((UIPanelID)panel))?.GetComponent<GUIBase>() is not null, $"{panel}");
    }

    [Fact]
    public void Whoever_lacks_a_ticket_can_buy_one()
    {
        LoadTables();
        // Walks the enum by number from the first ticket to the last, so a value put between them
        // is checked too and needs goods for quick buying.
        for (var ticket = MoneyType.CoinScroll; ticket <= MoneyType.ThroneBadge; ticket++)
            Assert.True(UIShopMallDataAssemble.Instance.GetSingleDataByTypeAndId(MallTabBtnType.ShopType_QuickBuy, GoodsDataOperation.Instance.GetMoneyId(ticket)) is not null, $"{ticket}");
    }

    [Fact]
    public void The_tables_fill_every_group_of_badges()
    {
        // The badge tree is started before the tables load, and a frame passes before it is read.
        GameRedDot.Startup();
        LoadTables();
        host.Frame();
        var tree = GameRedDot.RedDotMgr!.Module!;
        // A group that shows up as a leaf has nothing under it. The next check asks for the nine
        // achievement groups by name.
        Assert.DoesNotContain(tree.GetNodeKeys(RedDotNodeType.Leaf), static key => key.EndsWith("_NonLeaf", StringComparison.Ordinal));
        Assert.All(Enumerable.Range(1, 9), type => Assert.True(tree.HasNode($"Red_Achieve_NonLeaf_{type}", RedDotNodeType.NonLeaf)));
        Assert.Empty(log.Errors);
    }

    /// <summary>What a path of the running game leads to. For rows that a list makes later it is the list.</summary>
    private static SceneObject? Control(string path, Dictionary<string, SceneObject> panels)
    {
        SceneObject? at = null;
        // The first name is the root and is skipped. For UI Root/UIPopUp(Clone)/EnsureBtn the
        // second name fetches the panel and the third is looked up inside it.
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries).Skip(1))
        {
            // A name with (Clone) starts afresh from a panel's copy, whatever was reached before.
            // Other names are looked up under the current object, and stay null when there is
            // none.
            var next = name.EndsWith("(Clone)", StringComparison.Ordinal) ? Panel(name[..^"(Clone)".Length]) : at?.Find(name);
            // Rows of such a list are made while the game runs, so its child A stands for them.
            if (next is null && at?.GetComponent<GUISingleMultList>() is not null)
                next = at.Find("A");
            if (next is null && at?.GetComponent<Engine.ScrollView>() is not null)
                next = at.Parent!.Find(name); // lists move into their window
            // Under a grid the missing name is a row made later, and the grid itself is the
            // answer. Anywhere else the path leads nowhere and null makes the test fail.
            if (next is null)
                return at?.GetComponent<Grid>() is null ? null : at;
            at = next;
        }

        return at;

        SceneObject? Panel(string name)
        {
            // The three folders are tried in order and the first template found is copied and
            // kept. If none has it, nothing is stored and null goes back.
            if (!panels.TryGetValue(name, out var panel) &&
                new[] { "UIPanel", "Maps", "Row" }.Select(folder => Resources.Load<SceneObject>($"Prefab/{folder}/{name}")).FirstOrDefault(static found => found is not null) is { } template)
                panels[name] = panel = template.Copy();
            return panel;
        }
    }

    [Fact]
    public void Whoever_speaks_in_a_fight_has_a_face()
    {
        LoadTables();
        // A speaker needs a picture of the same name in this atlas. Names come from acts that say
        // something and have a mark longer than 0, from the who of every act and from the
        // monsters' icons. Missing names are dropped by OfType.
        var faces = ResourceManager.Instance.GetUIAtlas("UIHeroHead")!;
        var acts = QvDataNodeTable<BossActNode>.GetSingleton().DataNodeList!.Values;
        // What only rolls by says something, too.
        var speakers = acts.Where(static act => act.says.Length > 0 && act.marks.Any(static mark => mark.Long > 0)).Select(static act => act.sends)
            .Concat(acts.Select(static act => act.who))
            .Concat(QvDataNodeTable<Harbour.Game.MonsterAttrNode>.GetSingleton().DataNodeList!.Values.Select(static monster => monster.icon_name)).OfType<string>();
        Assert.DoesNotContain(speakers.Distinct(), name => !faces.Has(name) && !name.StartsWith("cart_", StringComparison.Ordinal)); // carts say nothing
    }

    private void LoadTables()
    {
        // Set by the callback once all is loaded. The host must run meanwhile, and if loading
        // never finishes the check fails instead of leaving later queries with half the rows.
        var isDone = false;
        JsonDataLoadManager.Instance.StartLoadDatas(() => isDone = true);
        Assert.True(host.RunUntil(() => isDone));
    }
}
