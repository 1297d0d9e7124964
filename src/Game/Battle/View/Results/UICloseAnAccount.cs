using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What everybody takes home from a won battle. It fills itself once, when it is first shown.</summary>
public sealed partial class UICloseAnAccount : Component
{
    /// <summary>What lies beside each other, and before the edge.</summary>
    private const float Gap = 8, Margin = 20, PurseWidth = 288;

    /// <summary>As wide as the screen lets it be; more things become smaller, at last in two lines.</summary>
    private const float Widest = 1200, Smallest = 0.62f;

    /// <summary>Beside what is chosen from it is no wider than this, and its middle lies there.</summary>
    private const float Beside = 740, BesideAt = -230;

    private const long PerKind = 1_000_000, Diamonds = 114000200;

    /// <summary>Whatever isn't among these kinds stands before them: heroes, gear, tokens. Then come chests, money, broth and materials.</summary>
    private static readonly long[] Plain = [0, 111, 114, 105, 102];

    public Label playerlvl, addGold, addEXP;
    public SceneObject experienceIcon, goldIcon, rows;
    public Grid HeroGrid, ItemGrid;

    /// <summary>Shows the gold in large where nothing else was won.</summary>
    public SceneObject purse;

    /// <summary>Stands in place of all this where one line is enough.</summary>
    public SceneObject line;

    /// <summary>The best has been shown by itself.</summary>
    internal static partial bool IsBrief { get; }

    /// <summary>A line needs no plate, not even for a moment.</summary>
    protected override void OnCreated() => (GetComponent<Sprite>()!.Enabled, rows.Active) = (!IsBrief, !IsBrief);

    protected override void OnStarted()
    {
        if (IsBrief)
        {
            ShowLine();
            return;
        }

        var level = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId);
        ShowPlayerInfo(GameLibrary.receiveExperience ?? level?.power_cost ?? 0);
        var heroes = ShowHeroInfo(level?.exp ?? 0);
        ShowItemInfo(HeroGrid.Object.LocalPosition.X + (heroes - 0.5f) * HeroGrid.CellWidth + Gap); // places are those of cells' middles
    }

    /// <summary>Something in town can be bought. Before that nobody could tell what money is for.</summary>
    private static partial bool IsMoneyOfUse { get; }

    /// <summary>Gold and diamonds.</summary>
    private void ShowLine()
    {
        foreach (var hero in Global.Heros(0))
        {
            if (hero is { id: > 0 } && playerData.GetInstance().GetHeroDataByID(hero.id) is { } there)
                (there.canManualAddExp, there.canAddExp) = (true, true);
        }

        line.Active = true;
        var goods = GameLibrary.receiveGoods ?? [];
        GameLibrary.receiveGoods = null;
        Tell("Gold", Sum(IsMoneyOfUse ? GameLibrary.receiveGolds : 0));
        Tell("Gems", Sum(IsMoneyOfUse ? goods.GetValueOrDefault(Diamonds) : 0));
        line.GetComponent<Layout>()!.LayOut();

        static string Sum(int count) => count > 0 ? "+" + FerrowUtil.Amount(count) : "";

        void Tell(string what, string words)
        {
            var place = line.Find(what)!;
            (place.Active, place.Find("Sum")!.GetComponent<Label>()!.Text) = (words.Length > 0, words);
        }
    }

    private void ShowPlayerInfo(int experience)
    {
        var role = playerData.GetInstance().selfData;
        playerlvl.Text = $"{TI18N.GetLang("YourLevel")} {role.level}"; // heroes have levels of their own beside it
        addGold.Text = "+" + FerrowUtil.Amount(GameLibrary.receiveGolds);
        addEXP.Text = "+" + FerrowUtil.Amount(experience);
        addEXP.Object.Active = experienceIcon.Active = role.level < role.maxLevel && experience > 0;
    }

    private int ShowHeroInfo(int experience)
    {
        var heroes = Global.Heros(0).Where(static hero => hero is { id: > 0 }).ToArray();
        foreach (var hero in heroes)
            Add(HeroGrid, "AccountHero")?.RefreshUIHero(hero!.id, experience);
        HeroGrid.LayOut();
        return heroes.Length;
    }

    /// <param name="start">How far the heroes reach.</param>
    private void ShowItemInfo(float start)
    {
        Draw(start);
        if (GameLibrary.receiveGoods is not { } goods)
            return;
        purse.LocalPosition = purse.LocalPosition with { X = start };
        if (goods.Count == 0 && GameLibrary.receiveGolds > 0)
        {
            purse.Active = true;
            addGold.Object.Active = goldIcon.Active = false;
            CountUp.Show(purse.Find("Sum")!.GetComponent<Label>()!, GameLibrary.receiveGolds, isCounting: true, static gold => "+" + FerrowUtil.Amount(gold));
            Draw(start + PurseWidth);
            return;
        }

        // What one looks for lies first, and a tray beside all this.
        var shown = goods.Where(static thing => !IsTray(thing.Key)).OrderBy(static thing => Math.Max(0, Array.IndexOf(Plain, thing.Key / PerKind))).ToArray();
        foreach (var (id, count) in shown)
        {
            if (Add(ItemGrid, "AccountItem") is not { } item)
                continue;
            item.RefreshUIItem(id, count);
        }

        var room = (Widest - Margin - start) / ItemGrid.CellWidth;
        var lines = shown.Length * Smallest > room ? 2 : 1;
        ItemGrid.Line = Math.Max(1, (shown.Length + lines - 1) / lines);
        var scale = Math.Min(1f / lines, room / ItemGrid.Line);
        ItemGrid.Object.LocalScale = new Vector3(new Vector2(scale), 1);
        ItemGrid.Object.LocalPosition = ItemGrid.Object.LocalPosition with { X = start + ItemGrid.CellWidth * scale / 2 };
        ItemGrid.LayOut();
        Draw(start + ItemGrid.Line * ItemGrid.CellWidth * scale);
        GameLibrary.receiveGoods = null;
    }

    /// <summary>The plate is as wide as what lies on it; its middle stays.</summary>
    private void Draw(float end)
    {
        var plate = GetComponent<Sprite>()!;
        plate.Width = (int)(end + Margin);
        rows.LocalPosition = rows.LocalPosition with { X = -plate.Width / 2f };
        if (GameLibrary.receiveGoods?.Keys.Any(IsTray) != true)
            return;
        var share = Math.Min(1, Beside / plate.Width);
        Object.LocalScale = new Vector3(share, share, 1);
        if (GetComponent<MoveTween>() is { } comes) // it comes in from below
            (comes.From, comes.To) = (comes.From with { X = BesideAt }, comes.To with { X = BesideAt });
    }

    /// <summary>Something is chosen from it.</summary>
    private static partial bool IsTray(long thing);

    private static AccountItem? Add(Grid grid, string row) =>
        ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/" + row)?.Copy(grid.Object).GetComponent<AccountItem>();
}
