using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who stands where: putting heroes in and out, and what one sees of it.
public abstract partial class LineUpPanel
{
    private const float SlotTop = 624;
    private const float SlotSize = 88;

    int ILineUpTable.PlaceAt(Vector2 point)
    {
        for (var i = 0; i < PlaceCount; i++)
        {
            if (IsUnder(itemHeroFormationIconItems[i].mainBorder.Object, point))
                return i;
        }

        // Nearer figures stand before those behind them.
        return itemHeroModul.Index().Where(seat => IsUnder(seat.Item.DragSprite, point))
            .OrderBy(static seat => seat.Item.Object.Position.Y).Select(static seat => seat.Index).DefaultIfEmpty(-1).First();
    }

    bool ILineUpTable.IsHeroList(Vector2 point) => IsUnder(heroList, point);

    SceneObject ILineUpTable.SlotOf(int place) => itemHeroFormationIconItems[place].Object;

    int ILineUpTable.PlaceOf(HeroData hero) => PlaceOf(hero);

    void ILineUpTable.Remove(HeroData hero) => HeroBackList(hero);

    void ILineUpTable.Put(HeroData hero, int place) => SetAssignHeroToBattle(hero, place);

    /// <summary>A place is left for one more.</summary>
    public bool IsAllowPlay() => FreePlace() >= 0;

    /// <summary>
    /// Puts a hero on a place. Who stood there goes where the hero came from, or leaves. False when the place is locked or one of
    /// them can't be moved: then all stay where they are.
    /// </summary>
    public bool SetAssignHeroToBattle(HeroData hero, int place)
    {
        if (WhyNot(hero) is { } reason)
        {
            Control.Tip(reason);
            return false;
        }

        if (IsLocked(place) || IsFixed(hero) || IsFixed(heroPlayList[place]))
        {
            ShowPlaceLockedTips();
            return false;
        }

        if (PlaceOf(hero) is >= 0 and var former)
            heroPlayList[former] = heroPlayList[place];
        heroPlayList[place] = hero;
        Refresh(isCounting: true);
        return true;
    }

    /// <summary>Takes a hero out of the line-up.</summary>
    public void HeroBackList(HeroData? hero)
    {
        if (hero == null || IsFixed(hero) || PlaceOf(hero) is not (>= 0 and var place))
            return;
        heroPlayList[place] = null;
        Refresh(isCounting: true);
    }

    /// <summary>A place that isn't open yet, or none at all.</summary>
    protected virtual bool IsLocked(int place) => place >= PlaceCount;

    /// <summary>When a locked place opens.</summary>
    protected virtual string OpensAt(int place) => "";

    /// <summary>A hero who can neither join nor leave.</summary>
    protected virtual bool IsFixed(HeroData? hero) => false;

    /// <summary>Why a listed hero can't come now; null for who can.</summary>
    protected virtual string? WhyNot(HeroData hero) => null;

    /// <summary>What a hero is worth here.</summary>
    protected virtual float WorthOf(HeroData hero) => hero.fc;

    /// <summary>How well a hero would stand there, beside the others who come.</summary>
    protected virtual int FitOf(HeroData hero, int place) => 0;

    /// <summary>The sturdy ones belong in front, those who strike from afar behind them.</summary>
    protected static int FitOfRow(HeroData hero, bool isInFront) =>
        (hero.node?.describe?.value.FirstOrDefault() ?? 0) * (isInFront ? -1 : 1);

    /// <summary>Whether one could go with this line-up.</summary>
    protected abstract bool CanGo();

    private static bool IsUnder(SceneObject part, Vector2 point) =>
        part.ActiveInTree && part.GetComponent<HitArea>()?.Contains(point) == true;

    protected int PlaceOf(HeroData hero) => Array.FindIndex(heroPlayList, other => other?.id == hero.id);

    /// <summary>The place that whoever is tapped takes; -1 when none is left.</summary>
    protected virtual int FreePlace() => Enumerable.Range(0, PlaceCount)
        .Where(place => heroPlayList[place] == null && !IsLocked(place)).DefaultIfEmpty(-1).First();

    /// <summary>The best who can come take the free places.</summary>
    private void FillUp()
    {
        var free = Enumerable.Range(0, PlaceCount).Where(place => heroPlayList[place] == null && !IsLocked(place)).ToArray();
        var best = Player.herodataList.Where(hero => CanCome(hero) && WhyNot(hero) == null && PlaceOf(hero) < 0)
            .OrderByDescending(WorthOf).ThenBy(static hero => hero, new HeroDataComparer()).Take(free.Length).ToList();
        foreach (var place in free.OrderBy(OrderOf).Take(best.Count))
        {
            var hero = best.MaxBy(hero => FitOf(hero, place))!;
            heroPlayList[place] = hero;
            best.Remove(hero);
        }
    }

    /// <summary>Which places are taken first.</summary>
    protected virtual int OrderOf(int place) => place;

    /// <summary>A hero of the list was tapped.</summary>
    private void OnIECallBack(EmbattleListItem row, bool isPlay)
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.EmbattleCli, true);
        if (!isPlay)
            HeroBackList(row.heroData);
        else if (FreePlace() is >= 0 and var place)
            SetAssignHeroToBattle(row.heroData!, place);
        else
            ShowTips();
    }

    private void OnSlotClick(int place, HeroData? hero)
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.EmbattleCli, true);
        if (hero != null)
            HeroBackList(hero);
        else if (IsLocked(place))
            ShowPlaceLockedTips();
    }

    /// <summary>Shows the line-up everywhere: slots, figures, marks in the list, power, and whether one can go with it.</summary>
    protected virtual void Refresh(bool isCounting)
    {
        var hasMore = Player.herodataList.Count(CanCome) > heroPlayList.Count(static hero => hero != null);
        for (var i = 0; i < PlaceCount; i++)
        {
            var (slot, hero) = (itemHeroFormationIconItems[i], heroPlayList[i]);
            slot.SetLock(IsLocked(i));
            if (IsLocked(i) && slot.lockLabel != null)
                slot.lockLabel.Text = OpensAt(i);
            slot.RefreshUI(hero, true);
            slot.SetPlus(hero == null && hasMore);
            MarkSlot(slot, i);
        }

        for (var i = 0; i < itemHeroModul.Count; i++)
        {
            var figure = i < Figures ? heroPlayList[i] : null;
            itemHeroModul[i].RefreshHeroModul(figure);
            if (Stage is { } stage)
                stage.Show(i, figure);
        }

        foreach (var row in heroItemList)
            row.SetPlay(PlaceOf(row.heroData!) >= 0);
        ShowPower(isCounting);
        ConfirmBtn.SetState(CanGo() ? ButtonState.Normal : ButtonState.CanClickDisabled);
    }

    protected void ShowPower(bool isCounting)
    {
        var power = heroPlayList.Sum(static hero => hero == null ? 0 : Player.GetHeroDataByID(hero.id)?.fc ?? hero.fc);
        CountUp.Show(fcLabel, (long)MathF.Round(power), isCounting);
        if (!isCounting)
            return;
        _zhanLiEffect.Active = false;
        _zhanLiEffect.Active = true;
    }

    /// <summary>Puts the slots at their left edges.</summary>
    protected void PlaceSlots(float[] lefts)
    {
        for (var i = 0; i < itemHeroFormationIconItems.Count; i++)
        {
            var slot = itemHeroFormationIconItems[i];
            slot.Object.Active = i < PlaceCount;
            if (slot.Object.Active)
                slot.Object.LocalPosition = new Vector3(lefts[i] + (SlotSize - Input.ScreenWidth) / 2,
                    (Input.ScreenHeight - SlotSize) / 2 - SlotTop, 0);
        }
    }

    /// <summary>Puts the figures where they stand, and names at their feet.</summary>
    private protected void PlaceFigures(LineUpStage places, float size)
    {
        if (Stage is not { } stage)
            return;
        stage.Arrange(places);
        stage.Mark(Figures);
        for (var i = 0; i < itemHeroModul.Count; i++)
        {
            itemHeroModul[i].Object.Active = i < Figures;
            itemHeroModul[i].SetSize(size);
            itemHeroModul[i].Object.Position = ScreenSpace.ToWorld(stage.PointOf(i));
        }
    }

    /// <summary>Words in the middle above some slots.</summary>
    protected void Head(Label label, int from, int to, string text)
    {
        label.Object.Active = to > from;
        label.Text = text;
        if (to > from)
            label.Object.Position = label.Object.Position with { X = (SlotX(from) + SlotX(to - 1)) / 2 };
    }

    private float SlotX(int place) => itemHeroFormationIconItems[place].Object.Position.X;
}
