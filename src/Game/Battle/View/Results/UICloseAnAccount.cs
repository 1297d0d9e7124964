using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What everybody takes home from a won battle. It fills itself once, when it is first shown.</summary>
public sealed partial class UICloseAnAccount : Component
{
    private const int LevelWord = 100517;

    /// <summary>So many heroes of a line-up fight; the others can be called.</summary>
    private const int Fighters = 3, LargeLineUp = 6;

    /// <summary>So many rewards have room beside each other; more of them become smaller, at last in two lines.</summary>
    private const int Rewards = 7, SmallRewards = 10;

    public Label playerlvl, playerName, addGold, addEXP, levelReachedLabel, rewardGetLable;
    public Slider playerEXP;
    public Sprite rewardGetLableLineLeft, rewardGetLableLineRight;
    public Grid HeroGrid, ItemGrid;

    /// <summary>Shows the gold in large where nothing else was won.</summary>
    public SceneObject purse;

    public static string LevelText(int level) => FerrowUtil.WithLevel(TI18N.GetLang(LevelWord), level);

    protected override void OnStarted()
    {
        var level = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId);
        ShowPlayerInfo(GameLibrary.receiveExperience ?? level?.power_cost ?? 0);
        ShowHeroInfo(level?.exp ?? 0);
        ShowItemInfo();
    }

    private void ShowPlayerInfo(int experience)
    {
        var role = playerData.GetInstance().selfData;
        playerName.Text = role.playeName;
        playerlvl.Text = LevelText(role.level);
        addGold.Text = "+" + FerrowUtil.Amount(GameLibrary.receiveGolds);
        addEXP.Text = "+" + FerrowUtil.Amount(experience);
        var isAtTop = role.level >= role.maxLevel;
        levelReachedLabel.Object.Active = isAtTop;
        addEXP.Object.Active = Object.Find("label42")!.Active = !isAtTop && experience > 0;
        Object.Find("ExperienceIcon")!.Active = isAtTop || experience > 0;
    }

    private void ShowHeroInfo(int experience)
    {
        var heroes = Global.Heros(0);
        var fighters = heroes.Length < LargeLineUp ? 1 : Fighters;
        foreach (var (i, hero) in heroes.Index())
        {
            if (hero is { id: > 0 })
                Add(HeroGrid, "AccountHero")?.RefreshUIHero(hero.id, experience, i < fighters);
        }

        HeroGrid.LayOut();
    }

    private void ShowItemInfo()
    {
        if (GameLibrary.receiveGoods is not { } goods)
            return;
        if (goods.Count == 0 && GameLibrary.receiveGolds > 0)
        {
            (purse.Active, addGold.Object.Active, Object.Find("GoldIcon")!.Active) = (true, false, false);
            CountUp.Show(purse.Find("Sum")!.GetComponent<Label>()!, GameLibrary.receiveGolds, isCounting: true, static gold => "+" + FerrowUtil.Amount(gold));
        }

        rewardGetLable.Object.Active = rewardGetLableLineLeft.Object.Active = rewardGetLableLineRight.Object.Active = goods.Count > 0;
        foreach (var (id, count) in goods)
        {
            if (Add(ItemGrid, "AccountItem") is not { } item)
                continue;
            item.RefreshUIItem(id, count);
            if (WearerOf(id) is var (hero, gain))
                item.ShowWearer(hero, gain);
        }

        GameLibrary.receiveGoods = null;
        if (goods.Count > Rewards)
        {
            var lines = goods.Count > SmallRewards ? 2 : 1;
            ItemGrid.Line = (goods.Count + lines - 1) / lines;
            ItemGrid.Room = new Vector2(ItemGrid.Line, lines);
            ItemGrid.Object.LocalScale = new Vector3(new Vector2(Math.Min((float)Rewards / ItemGrid.Line, 1.2f / lines)), 1);
        }

        ItemGrid.LayOut();
    }

    /// <summary>Who puts the thing on at once, and how much power it adds.</summary>
    private static partial (HeroData Hero, int Gain)? WearerOf(long thing);

    private static AccountItem? Add(Grid grid, string row) =>
        ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/" + row)?.Copy(grid.Object).GetComponent<AccountItem>();
}
