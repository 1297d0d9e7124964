/*
 * Drives the item panels through a running host, with a pointer that the tests move themselves.
 * Begin comes first in each test: it sets the language, builds the UI root and waits for the
 * tables, which Items and the panels then read. Open shows a panel and lets half a second pass,
 * and Tap presses wherever an object appears on the screen. The tests write into static tables and
 * singletons, such as the row of Nail, so what they set isn't held by the test object.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Content.Tests;

/// <summary>The panels of items with goods out of the tables, without a server.</summary>
public sealed class ItemPanelTests : IDisposable
{
    private const long Nail = 102010100;
    private const long Broth = 105010100;

    /// <summary>
    /// The host gets this same device, so what Tap does with it reaches the panels as input.
    /// </summary>
    private readonly InputDevice hands = new();
    private readonly Host host;

    public ItemPanelTests()
    {
        host = TestGame.Start(hands, new TouchRouter());
    }

    private static OrderedDictionary<long, ItemNodeState> Items => GameLibrary.Instance().ItemStateList;

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(LanguageType.english)]
    [InlineData(LanguageType.chinese)]
    [InlineData(LanguageType.vietnam)]
    [InlineData(LanguageType.polish)]
    [InlineData(LanguageType.arabic)]
    public void Everything_can_tell_what_it_is(LanguageType language)
    {
        Begin(language);
        using var log = new LogLines();
        // The loop adds its findings to the list the log hands out, so a single assertion at the
        // end judges them.
        var faults = log.Errors;
        Open(UIPanelID.UIgoodstips, new ItemData(Nail));
        var tip = UIgoodstips.Instances!;
        // Hidden labels are gathered too, since another item may switch them on; the checks below
        // then pass over those that are not active.
        var labels = tip.Object.GetComponentsBelow<Label>(withInactive: true);
        var seen = new HashSet<string>();
        // The set lets a row through only the first time its name and description occur, so items
        // that read alike are shown once, under the first id.
        foreach (var row in Items.Values.Where(row => seen.Add(row.name + row.describe)))
        {
            // One open panel is filled again for each row instead of being opened anew.
            tip.SetUIWhenOpening([new ItemData(row.props_id)]);
            tip.Show();
            if (string.IsNullOrWhiteSpace(row.name))
                faults.Add($"{row.props_id} has no name");
            // [N] is where the amount belongs; if it is still in the text, nothing filled it in.
            if (GoodsDataOperation.Instance.ConvertGoodsDes(new ItemData(row.props_id)).Contains("[N]", StringComparison.Ordinal))
                faults.Add($"{row.props_id} doesn't say how many");
            faults.AddRange(labels.Where(static label => label.Object.ActiveInTree && label.Text.Contains("[N]", StringComparison.Ordinal))
                .Select(label => $"{row.props_id} {label.Name} doesn't say how many: {label.Text}"));
            faults.AddRange(labels.Where(static label => label.Object.ActiveInTree && !label.IsWhole)
                .Select(label => $"{row.props_id} {label.Name} is cut off: {label.Text}"));
        }

        // Gives the full count but only the first twenty faults, so that one broken label doesn't
        // flood the message.
        Assert.True(faults.Count == 0, $"{faults.Count} faults\n" + string.Join('\n', faults.Take(20)));
    }

    [Fact]
    public void Ways_to_a_thing_tell_when_they_are_closed()
    {
        Begin();
        // Four ids go in and three rows are expected below, so one id must drop out without
        // leaving an empty row.
        Items[Nail].drop_fb = [5, 9999, 101, 103];
        // Map 100 has an entry for 101 but none for 103, which is why only the middle row is
        // expected to be open.
        GameLibrary.mapOrdinary[100] = new() { [101] = [0, -1, -1] };
        playerData.GetInstance().selfData.level = 1;
        playerData.GetInstance().worldMap = [100];
        Open(UIPanelID.UIGoodsGetWayPanel, Nail);
        var rows = UIGoodsGetWayPanel.Instance!.Object.GetComponentBelow<GUISingleMultList>()!.ItemList()!;
        Assert.Equal(["Elite levels", "Wet Sand", "Your Umbrella"], rows.Select(static row => row.Find("WayName")!.GetComponent<Label>()!.Text));
        Assert.Equal([false, true, false], rows.Select(static row => row.Find("OpenSprite")!.Active));
        // Despite its name, IsOpen shows on the closed rows: it carries the text that says when
        // the way opens, and is the exact opposite of OpenSprite.
        Assert.Equal([true, false, true], rows.Select(static row => row.Find("IsOpen")!.Active)); // from when on
        Assert.Equal("After 1-1", rows[2].Find("IsOpen")!.GetComponent<Label>()!.Text);

        Tap(rows[2].Find("Btn")!);
        Assert.Equal(TI18N.GetLang(100737), UITooltips.Instance!.titleTxt.text);
        // The other closed way answers with a prompt taken from the unlock table, not with a
        // tooltip.
        Tap(rows[0].Find("Btn")!);
        Assert.Equal(QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(10)!.limit_tip, UIPromptBox.Instance!.label.text);
        Assert.True(UIGoodsGetWayPanel.Instance == null);
    }

    [Fact]
    public void Many_rewards_come_on_pages_until_all_were_seen()
    {
        Begin();
        // The counts run from 1 to 23, so the number on a row tells its place in the whole list:
        // pages of 10, 10 and 3 begin with 1, 11 and 21.
        FerrowUtil.ShowReward([.. Enumerable.Range(1, 23).Select(static i => new ItemData(Nail) { Count = i })], 1);
        host.Run(2);
        foreach (var (count, first) in new[] { (10, "1"), (10, "11"), (3, "21") })
        {
            var panel = UITaskRewardPanel.Instance!;
            var rows = panel.multList.ItemList()!;
            Assert.Equal((count, first), (rows.Count, rows[0].Find("Itemcount")!.GetComponent<Label>()!.Text));
            // The last row at full size shows that the rows have finished appearing before the
            // page is closed.
            Assert.True(panel.winEffect!.Active && rows[^1].LocalScale == System.Numerics.Vector3.One);
            Tap(panel.Object.Find("Close")!);
            host.Run(2);
        }

        Assert.True(UITaskRewardPanel.Instance == null);
        Assert.Equal(0, TaskManager.Single().showResult);
    }

    [Fact]
    public void The_pool_counts_to_its_new_value()
    {
        Begin();
        Open(UIPanelID.UIExpPropPanel);
        var panel = Control.GetUI<UIExpPropPanel>(UIPanelID.UIExpPropPanel)!;
        panel.ShowPowerChange(1000, 3500);
        host.Run(2.4f);
        // After 2.4 seconds the number must be close but not there yet, and 0.2 seconds later
        // exact, so the count has to end between the two.
        Assert.InRange(FerrowUtil.AmountOf(panel.expPoolValue.text), 3300, 3499);
        host.Run(0.2f);
        Assert.Equal("3,500", panel.expPoolValue.text);
        // Nine billion is more than a 32-bit integer holds, and this time the number runs
        // downwards.
        panel.ShowPowerChange(9_000_000_000, 0);
        host.Run(2.6f);
        Assert.Equal("0", panel.expPoolValue.text);
    }

    [Fact]
    public void A_slot_of_the_forge_offers_what_can_be_done()
    {
        Begin();
        var forge = new SceneObject("Forge").AddComponent<Forge>();
        // The slot is shown with this forge as the current one, so it has to be in place before
        // the first Have.
        UIForgeCtrl.Instance = forge;
        forge.currForgeType = SmithType.EnchatType;
        var slot = Resources.Load<SceneObject>("Prefab/Row/ForgeMaterial")!.Copy(UiRoot.Current!.Object).GetComponent<IconView>()!;
        // Sets the recipe: ten Broth make one Nail.
        Items[Nail].syn_condition = new long[,] { { Broth, 10 } };

        // Two Nails are missing and 25 Broth make 25 / 10 = 2, so the need can be met and the
        // label stays white.
        Have(3, 25);
        Assert.Equal(("3/5", true, Colour.White), (slot.countLabel.Text, slot.plusBtn.Active, slot.countLabel.Colour));
        // Five Broth make 5 / 10 = 0 Nails, so the same 3/5 must lose its white.
        Have(3, 5);
        Assert.Equal(("3/5", true, false), (slot.countLabel.Text, slot.plusBtn.Active, slot.countLabel.Colour == Colour.White));
        // 3 + 2 reaches the 5 needed, so the plus goes and the white returns.
        slot.AddMaterialCount(2);
        Assert.Equal(("5/5", false, Colour.White), (slot.countLabel.Text, slot.plusBtn.Active, slot.countLabel.Colour));

        // Changes the stock first and shows the slot afterwards, so that the slot is filled from
        // the new amounts.
        void Have(int nails, int pieces)
        {
            Own(Nail, nails);
            Own(Broth, pieces);
            slot.Show(Items[Nail], 5);
        }
    }

    private static void Own(long id, int count)
    {
        GoodsDataOperation.Instance.UpdateGoods(id, count, "");
        GoodsDataOperation.Instance.ItemListTypeChangeToDic();
    }

    private void Begin(LanguageType language = LanguageType.english)
    {
        DataDefine.languageType = language;
        ChangeLanguage.Begin();
        UiRoot.Make();
        new SceneObject("Game").AddComponent<Game.Game>();
        JsonDataLoadManager.Instance.StartLoadDatas(null);
        // Loading goes on while frames run, so the host is driven until it is finished; giving up
        // earlier fails the test here.
        Assert.True(host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));
    }

    private void Open(UIPanelID panel, params object?[] parameters)
    {
        Control.ShowGUI(panel, EnumOpenUIType.HalfOrChild, false, parameters);
        host.Run(0.5f);
    }

    private void Tap(SceneObject target)
    {
        host.Run(0.4f);
        // The place is taken after the wait, so a target that was still moving is hit where it
        // stands by then.
        hands.MovePointer(ScreenSpace.FromWorld(target.Position));
        hands.Press();
        // One frame has to pass between press and release, or the host would never see the pointer
        // down.
        host.Frame();
        hands.Release();
        host.Run(0.1f);
    }

    /// <summary>
    /// Overrides OnLoad with nothing, so a forge can exist on a bare object without the panel's own
    /// parts.
    /// </summary>
    private sealed class Forge : UIForgeCtrl
    {
        public override UIPanelID GetUIKey() => UIPanelID.UIForgeCtrl;

        protected override void OnLoad()
        {
        }
    }
}
