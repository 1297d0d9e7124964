/*
 * Draws the small cells of the lighthouse's screen: the heroes on a floor, the boss, and the
 * things a floor gives. Each wrapper finds its sprites and labels once, then is filled again
 * whenever another floor is chosen. Level, stars and grade come from the floor's row, while the
 * hero's row only gives the face. A reward cell also hands its item to a click component on the
 * same object, which shows the tip.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>One of those who wait on a floor.</summary>
public sealed class HeroItemUI
{
    public readonly SceneObject curTrans;
    private readonly Sprite heroIcon, heroFram;
    private readonly Label heroLv;
    private readonly Grid heroStarGrid;
    private readonly SceneObject[] heroStartList;

    public HeroItemUI(SceneObject cell)
    {
        curTrans = cell;
        (heroFram, heroIcon) = (cell.GetComponent<Sprite>()!, cell.Find<Sprite>("Hero"));
        (heroLv, heroStarGrid) = (cell.Find<Label>("HeroLvS"), cell.Find<Grid>("Grid"));
        // The stars are those already in the prefab, so their number is the most that can be
        // shown.
        heroStartList = [.. heroStarGrid.Object.Children];
    }

    /// <summary>Shows a hero as they look at first.</summary>
    public static void DrawHead(Sprite icon, HeroPbData hero)
    {
        // A hero without a default skin leaves the icon as it was.
        if (GameLibrary.GetDefaultHeroSkin(hero) is { } skin)
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
    }

    /// <summary>All on a floor have its level, stars and grade.</summary>
    public void SetHeroData(HeroPbData hero, ThroneNode floor)
    {
        DrawHead(heroIcon, hero);
        heroFram.SpriteName = ItemData.GetFrameByGradeType(floor.hero_grade);
        heroLv.Text = floor.hero_lv.ToString(CultureInfo.InvariantCulture);
        // With hero_star 3, places 0, 1 and 2 are shown and the rest hidden. Both ways are set,
        // because the cell may have shown another floor before.
        foreach (var (place, star) in heroStartList.Index())
            star.Active = place < floor.hero_star;
        // Asked for after the stars are switched, since their number decides the layout.
        heroStarGrid.LayOutLater();
    }
}

/// <summary>Who sleeps on a tenth floor, and what is said of them.</summary>
public sealed class BossObjView : Component
{
    public Label contentLabel, lv;
    public Sprite frameSp, iconSp;

    public void Show(string content, HeroPbData hero, ThroneNode floor)
    {
        (contentLabel.Text, lv.Text) = (content, floor.hero_lv.ToString(CultureInfo.InvariantCulture));
        HeroItemUI.DrawHead(iconSp, hero);
        frameSp.SpriteName = ItemData.GetFrameByGradeType(floor.hero_grade);
    }
}

/// <summary>One thing that a floor gives. A touch tells what it is.</summary>
public sealed class RewardItemUI
{
    private readonly SceneObject _curTrans;
    private readonly Sprite _rewardIcon, _rewardFram, _rewardDebris;
    private readonly Label _rewardCount, _rewardName;
    private readonly RewardItemClick click;

    public RewardItemUI(SceneObject cell)
    {
        _curTrans = cell;
        (_rewardIcon, _rewardFram, _rewardDebris) = (Part<Sprite>("Icon"), Part<Sprite>("IconFrame"), Part<Sprite>("Debris"));
        (_rewardCount, _rewardName) = (Part<Label>("CountLab"), Part<Label>("NameLab"));
        // Takes a click component that the cell already has, so that one touch isn't answered by
        // two.
        click = cell.GetOrAddComponent<RewardItemClick>();
        Show(true);
    }

    public void Show(bool isShown) => _curTrans.Active = isShown;

    public void SetItemData(ItemData item)
    {
        // Replaces the former item, so a reused cell tells of what it shows now.
        click.Data = item;
        IconPrefabView.Draw(item.Node, _rewardIcon, _rewardFram);
        (_rewardName.Text, _rewardCount.Text) = (item.Name, FerrowUtil.Amount(item.Count));
        ItemData.SetAngleMarking(_rewardDebris, item.Types);
    }

    private T Part<T>(string path) where T : Component => _curTrans.Find<T>(path);
}

/// <summary>Tells what the thing on its object is.</summary>
public class RewardItemClick : Component
{
    private static readonly Vector2 Size = new(84.5f, 86.1f);

    public ItemData? Data { get; set; }

    protected override void OnCreated()
    {
        // A hit area from the prefab keeps its own size; only one added here gets the fixed size.
        if (GetComponent<HitArea>() == null)
            Object.AddComponent<HitArea>().Size = Size;
    }

    private void OnClick() => ItemLook.Tip(Data);
}
