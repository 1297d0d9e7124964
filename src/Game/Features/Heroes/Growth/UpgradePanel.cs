/*
 * Shows one hero's level and experience beside six flask slots and lets the player pour flasks
 * into the hero by tapping or holding. UpgradePanel.Init finds the parts and makes an UpgradeItem
 * for each slot; Open then picks the hero, draws them and binds a flask to each slot. Each slot
 * hands its touches back to the panel, where Tap uses one flask and Press starts Repeat, which
 * uses one after another. Both end in AddOne, which alone changes count, experience and level.
 * HeroDataManager is a separate store by id, which the panel doesn't read.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A hero as the screen of flasks shows them.</summary>
public sealed class HeroData1
{
    public string Name { get; set; } = "";

    public string SprName { get; set; } = "";

    public int Lv { get; set; }

    public int ExpMax { get; set; }

    public int ExpNow { get; set; }
}

/// <summary>Keeps such heroes by their ids.</summary>
public sealed class HeroDataManager
{
    private static HeroDataManager? instance;

    public static HeroDataManager Instance => instance ??= new HeroDataManager();

    public Dictionary<int, HeroData1> DicPlayerData { get; } = [];

    /// <summary>
    /// A hero already kept under this id is replaced.
    /// </summary>
    public void AddHeroData(int id, HeroData1 data) => DicPlayerData[id] = data;

    public void RemoveHeroData(int id) => DicPlayerData.Remove(id);
}

/// <summary>A place for flasks of one kind: a tap uses one, holding it one after the other.</summary>
public sealed class UpgradeItem
{
    public readonly SceneObject goItem;
    public readonly Sprite SprIcon;
    public readonly Sprite SprBg;
    public readonly Label LabCount;
    public readonly Label LabExpNumber;

    /// <summary>How many are left.</summary>
    public int m_Count;

    public Action<UpgradeItem, bool>? m_DeleUpgrade;
    public Action<UpgradeItem>? m_DeleUpgradeOne;
    public GoodsData m_GoodsData = new();

    public UpgradeItem(SceneObject slot)
    {
        goItem = slot;
        SprBg = slot.GetComponent<Sprite>()!;
        SprIcon = slot.Find<Sprite>("MailBtn");
        LabCount = slot.Find<Label>("Count");
        LabExpNumber = slot.Find<Label>("EXPLabel");
        var notices = Notices.Of(slot);
        // Both handlers read the fields at the moment of the touch, so Bind can exchange the
        // callbacks without wiring the slot again, and a touch before the first Bind does nothing.
        notices.Press = (_, down) => m_DeleUpgrade?.Invoke(this, down);
        notices.Click = _ => m_DeleUpgradeOne?.Invoke(this);
    }

    /// <summary>
    /// Takes a copy of the flask's count. AddOne lowers that copy and leaves bottle.Count alone, so
    /// the next Bind starts again from the bottle's number.
    /// </summary>
    public void Bind(GoodsData bottle, Action<UpgradeItem, bool> press, Action<UpgradeItem> tap)
    {
        (m_GoodsData, m_Count, m_DeleUpgrade, m_DeleUpgradeOne) = (bottle, bottle.Count, press, tap);
        if (SprIcon.Atlas.Alive()?.Has(bottle.Name) == true) // else the template's flask stays
            SprIcon.SpriteName = bottle.Name;
        LabExpNumber.Text = $"+{bottle.ExpNumber}";
        ShowCount();
    }

    public void ShowCount()
    {
        LabCount.Text = $"{m_Count}";
        SprBg.Colour = m_Count > 0 ? Colour.White : new Colour(1, 0, 0);
    }
}

/// <summary>Raises a hero with flasks, on this screen alone: the server hears nothing of it.</summary>
public sealed class UpgradePanel : GUIBase
{
    /// <summary>
    /// Init looks for children item0 to item5, and Open wants exactly as many flasks.
    /// </summary>
    private const int Slots = 6;
    /// <summary>
    /// A level asks for its own number times this: 1000 at level 1, 3000 at level 3.
    /// </summary>
    private const int ExpPerLevel = 1000;
    /// <summary>
    /// Serves both as the wait before a held flask is first used and as the gap between two uses.
    /// </summary>
    private const float Pace = 0.1f;

    public static UpgradePanel? instance;

    public Label? eXPLabel;
    public GUISingleButton closeBtn;

    /// <summary>The flask that was touched last, and whether it is held down.</summary>
    public UpgradeItem? m_UpItem;
    public bool isState;

    /// <summary>The screen has been opened before.</summary>
    public bool isOne;

    public HeroPbData? vo;
    public PlayerInfo play = new();
    public HeroData1? m_HeroData;
    public List<UpgradeItem> LisUpgradeItem = [];

    private Sprite SprIcon;
    private Label LabName;
    private Label LabLv;
    private Slider? DerExp;

    /// <summary>The flask was held long enough to be used: letting go is no tap.</summary>
    private bool wasHeld;

    public override UIPanelID GetUIKey() => UIPanelID.UIUpgradePanel;

    protected override void Init()
    {
        instance = this;
        SprIcon = Object.Find<Sprite>("Icon");
        LabName = Object.Find<Label>("Name");
        LabLv = Object.Find<Label>("Lv");
        DerExp = Object.Find("ExpBar")!.GetComponent<Slider>();
        var list = Object.Find("BottleMultList")!;
        LisUpgradeItem = [.. Enumerable.Range(0, Slots).Select(i => new UpgradeItem(list.Find($"item{i}")!))];
        closeBtn.onClick = static () => Control.HideGUI(UIPanelID.UIUpgradePanel);
        Open();
        isOne = true;
    }

    protected override void ShowHandler()
    {
        // Until Init has come to its end there are no labels or slots to fill.
        if (isOne)
            Open();
    }

    protected override void OnRelease()
    {
        // With isState false and no flask or hero left, a Repeat that is still due ends without
        // using anything.
        base.OnRelease();
        (eXPLabel, DerExp, m_HeroData, m_UpItem, isState) = (null, null, null, null, false);
        LisUpgradeItem.Clear();
    }

    /// <summary>A hero whose progress isn't known begins with what the player's own list says.</summary>
    private void Open()
    {
        var selected = Global.selectHero;
        // With no hero selected the id is 0, and unless the dictionaries hold something under it
        // the name stays empty and the level is 1.
        var id = selected?.id ?? 0;
        vo = Global.allHeroDic.GetValueOrDefault(id) ?? selected?.node;
        // An entry of heroInfoDic is used itself, not copied, so what AddOne writes into it
        // outlasts this screen. The substitute begins at level 1 at least, which keeps ExpMax at
        // 1000 or more, as Draw divides by it.
        play = Global.heroInfoDic.GetValueOrDefault(id)
            ?? new PlayerInfo { Level = Math.Max(1, selected?.lvl ?? 1), CurrentExp = selected?.exps ?? 0 };
        if (GameLibrary.GetDefaultHeroSkin(vo) is { } skin)
        {
            SprIcon.Atlas = ResourceManager.Instance.GetUIAtlas(skin.iconAtlas);
            SprIcon.SpriteName = skin.iconName;
        }

        Open(new HeroData1 { Name = vo?.name() ?? "", Lv = play.Level, ExpMax = play.Level * ExpPerLevel,
            ExpNow = play.CurrentExp });
    }

    private void Open(HeroData1 hero)
    {
        m_HeroData = hero;
        var bottles = GoodsDataManager.Instance.GetGoodsList();
        // Slots and flasks are paired by position. If their numbers differ, nothing is drawn or
        // bound and the slots keep what they had.
        if (bottles.Count != LisUpgradeItem.Count)
            return;
        Draw(hero);
        foreach (var (slot, bottle) in LisUpgradeItem.Zip(bottles))
            slot.Bind(bottle, Press, Tap);
    }

    private void Draw(HeroData1 hero)
    {
        LabName.Text = hero.Name;
        LabLv.Text = $"[FFFF00]Lv.[-]{hero.Lv}";
        eXPLabel!.Text = $"{FerrowUtil.Amount(hero.ExpNow)}/{FerrowUtil.Amount(hero.ExpMax)}";
        // The cast keeps the fraction: 1100 of 2000 fills the bar to 0.55, where whole numbers
        // would give 0.
        DerExp!.Value = hero.ExpNow / (float)hero.ExpMax;
    }

    private void Tap(UpgradeItem slot)
    {
        // wasHeld still stands from the hold that has just ended, so its closing click doesn't use
        // one flask more.
        if (slot.m_Count <= 0 || wasHeld)
            return;
        m_UpItem = slot;
        AddOne(slot);
    }

    private void Press(UpgradeItem slot, bool isDown)
    {
        (m_UpItem, isState) = (slot, isDown);
        // Cancelled on pressing and on letting go alike, so that two chains of Repeat never run
        // side by side.
        CancelCalls(Repeat);
        if (!isDown)
            return;
        // Only a new press clears this. Clearing it on release would let the click after a hold
        // count as a tap.
        wasHeld = false;
        CallLater(Repeat, Pace);
    }

    private void Repeat()
    {
        // Not asking for another call is what ends the chain, be it that the finger is gone or the
        // flasks are.
        if (!isState || m_UpItem is not { m_Count: > 0 } slot)
            return;
        wasHeld = true;
        AddOne(slot);
        CallLater(Repeat, Pace);
    }

    private void AddOne(UpgradeItem slot)
    {
        if (m_HeroData is not { } hero)
            return;
        slot.m_Count--;
        slot.ShowCount();
        hero.ExpNow += slot.m_GoodsData.ExpNumber;
        // One flask can bring several levels, and what is left over carries on. At level 1 with
        // 900 of 1000, a flask of 1200 makes 2100: 1000 go, level 2 asks for 2000, and the loop
        // stops at 1100. ExpMax is worked out after Lv has risen, so it belongs to the new level.
        for (; hero.ExpNow >= hero.ExpMax; hero.ExpMax = hero.Lv * ExpPerLevel)
        {
            hero.ExpNow -= hero.ExpMax;
            hero.Lv++;
        }

        (play.Level, play.CurrentExp) = (hero.Lv, hero.ExpNow);
        Draw(hero);
    }
}
