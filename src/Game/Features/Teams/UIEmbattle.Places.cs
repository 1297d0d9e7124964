/*
 * Keeps the line-up in heroPlayList, where the index is the place and null means empty, and shows
 * it on slots, stage figures and list rows. Taps and the drag interface ILineUpTable both end in
 * SetAssignHeroToBattle or HeroBackList, which check fixed heroes and locks, change the array and
 * then call Refresh. LayOut positions the parts and needs kind and GetIsThreeState to be set
 * beforehand; Refresh fills them with heroes. A change to the array without Refresh leaves the old
 * line-up on the screen.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who stands where: putting heroes in and out, and what one sees of it.
public sealed partial class UIEmbattle : ILineUpTable
{
    /// <summary>Left edges of the slots, and the middle between one's words.</summary>
    private const float SlotTop = 624;
    private const float SlotSize = 88;

    /// <summary>
    /// Indexed by place, so each row needs at least PlaceCount entries. Wider gaps, such as 556 to
    /// 670 in Three, part those who start from those who come later.
    /// </summary>
    private static readonly Dictionary<LineUpKind, float[]> SlotLefts = new()
    {
        [LineUpKind.One] = [456, 670, 770, 870],
        [LineUpKind.Three] = [356, 456, 556, 670, 770, 870],
        [LineUpKind.Rows] = [356, 452, 548, 644, 740, 876],
    };

    private static readonly LineUpStage Alone = new(new(-0.58f, 0.88f, -5), 5, 27, [(0, 0, 180)]);
    /// <summary>
    /// Static fields are set in the order they are written, so this must stay below Alone, from
    /// which it copies everything but the stands.
    /// </summary>
    private static readonly LineUpStage Three = Alone with { Stands = [(-0.9f, 0, 180), (0, 0, 180), (0.9f, 0, 180)] };

    /// <summary>As for a photograph: the front row is nearer. Whoever comes from behind waits at the side.</summary>
    private static readonly LineUpStage ThreeInFront = new(new(-0.8f, 3.1f, -7.2f), 20, 26,
        [(-1.55f, -0.6f, 180), (-0.4f, -0.6f, 180), (0.75f, -0.6f, 180), (-0.98f, 0.9f, 180), (0.18f, 0.9f, 180), (1.85f, 0.3f, 215)]);

    /// <summary>
    /// Stands are indexed by place. Place 2 moves from the front row (0.75, -0.6) to the back one
    /// (-1.55, 0.9), while place 5 keeps its stand at the side.
    /// </summary>
    private static readonly LineUpStage TwoInFront = ThreeInFront with
    {
        Stands = [(-0.98f, -0.6f, 180), (0.18f, -0.6f, 180), (-1.55f, 0.9f, 180), (-0.4f, 0.9f, 180), (0.75f, 0.9f, 180), (1.85f, 0.3f, 215)],
    };

    /// <summary>
    /// Slots win over figures, and -1 means that the point is over neither.
    /// </summary>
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
    /// Puts a hero on a place. Who stood there goes where the hero came from, or leaves. False when the place is locked or one of them
    /// can't be moved: then all stay where they are.
    /// </summary>
    public bool SetAssignHeroToBattle(HeroData hero, int place)
    {
        // IsLocked has to come first: it also turns down places from PlaceCount up before the
        // array is read. The place must be 0 or more, so callers have to deal with the -1 of
        // PlaceAt or FreePlace beforehand.
        if (IsLocked(place) || IsFixed(hero) || IsFixed(heroPlayList[place]))
        {
            ShowPlaceLockedTips();
            return false;
        }

        // The former place is filled before the new one is overwritten, or its hero would be lost.
        // With A on 0 and B on 2, putting A on 2 moves B to 0; if A comes from the list, B drops
        // out.
        if (PlaceOf(hero) is >= 0 and var former)
            heroPlayList[former] = heroPlayList[place];
        heroPlayList[place] = hero;
        Refresh(isCounting: true);
        return true;
    }

    /// <summary>Takes a hero out of the line-up.</summary>
    public void HeroBackList(HeroData? hero)
    {
        // Nothing happens, and no tip appears, for null, a fixed hero or one without a place. The
        // others don't move up, so a gap may remain.
        if (hero == null || IsFixed(hero) || PlaceOf(hero) is not (>= 0 and var place))
            return;
        heroPlayList[place] = null;
        Refresh(isCounting: true);
    }

    private static bool IsUnder(SceneObject part, Vector2 point) => part.ActiveInTree && part.GetComponent<HitArea>()?.Contains(point) == true;

    /// <summary>
    /// Compares ids, not objects, so another instance of the same hero is found too; -1 when
    /// absent.
    /// </summary>
    private int PlaceOf(HeroData hero) => Array.FindIndex(heroPlayList, other => other?.id == hero.id);

    private bool IsFixed(HeroData? hero) => hero != null && invalidHeros.Contains((int)hero.id);

    /// <summary>Places for those who are called open one by one.</summary>
    private bool IsLocked(int place) => place >= PlaceCount || (place >= AtOnce && !CityWays.IsOpen(FirstLockFunction + place - AtOnce));

    /// <summary>
    /// The lowest empty place that is open, or -1. For LineUpKind.One, place 1 counts only once
    /// function 83 is open, place 2 needs 84 and place 3 needs 85.
    /// </summary>
    private int FreePlace() => Enumerable.Range(0, PlaceCount).Where(place => heroPlayList[place] == null && !IsLocked(place)).DefaultIfEmpty(-1).First();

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

    /// <summary>Places slots and figures as the battle wants them.</summary>
    private void LayOut()
    {
        var lefts = SlotLefts[kind];
        for (var i = 0; i < itemHeroFormationIconItems.Count; i++)
        {
            // Left and top edges become a centre counted from the middle of the screen: at 1280 by
            // 720, left 456 gives 456 + (88 - 1280) / 2 = -140, and the top gives (720 - 88) / 2 -
            // 624 = -308.
            var slot = itemHeroFormationIconItems[i];
            slot.Object.Active = i < PlaceCount;
            if (slot.Object.Active)
                slot.Object.LocalPosition = new Vector3(lefts[i] + (SlotSize - Input.ScreenWidth) / 2, (Input.ScreenHeight - SlotSize) / 2 - SlotTop, 0);
        }

        if (kind == LineUpKind.Rows)
        {
            // With three in front the headings span slots 0 to 2 and 3 to 4, with two 0 to 1 and 2
            // to 4. For throneTeam, which has five places, the last range is empty and its heading
            // hidden.
            var (front, rows) = (GetIsThreeState ? 3 : 2, FormationModule.GetFormationTypeData(FormationModule.First)!.positionTypeName);
            Head(before, 0, front, rows[1]);
            Head(later, front, 5, rows[0]);
            Head(behind, 5, PlaceCount, rows[2]);
        }
        else
        {
            Head(before, 0, Figures, TI18N.GetLang(First));
            Head(later, AtOnce, PlaceCount, TI18N.GetLang(Later));
            Head(behind, 0, 0, "");
        }

        twoBtn.Object.Active = threeBtn.Object.Active = kind == LineUpKind.Rows;
        (twoBtn.Sprite.Alpha, threeBtn.Sprite.Alpha) = GetIsThreeState ? (0.47f, 1f) : (1f, 0.47f);
        PromptLabel.Object.Active = sourceType == OpenSourceType.actPower;
        ConfirmBtn.text = TI18N.GetLang(use.Confirm);

        if (HeroEmbattlePos.instance.Alive() is not { } stage)
            return;
        stage.Arrange(kind switch
        {
            LineUpKind.One => Alone,
            LineUpKind.Three => Three,
            _ => GetIsThreeState ? ThreeInFront : TwoInFront,
        });
        stage.Mark(Figures);
        for (var i = 0; i < itemHeroModul.Count; i++)
        {
            itemHeroModul[i].Object.Active = i < Figures;
            itemHeroModul[i].Object.LocalScale = new Vector3(kind == LineUpKind.Rows ? 0.7f : 1);
            itemHeroModul[i].Object.Position = ScreenSpace.ToWorld(stage.PointOf(i));
        }
    }

    /// <summary>Words in the middle above some slots.</summary>
    private void Head(Label label, int from, int to, string text)
    {
        // An empty range hides the label and also keeps SlotX from being asked for slot -1 when
        // both ends are 0.
        label.Object.Active = to > from;
        label.Text = text;
        if (to > from)
            label.Object.Position = label.Object.Position with { X = (SlotX(from) + SlotX(to - 1)) / 2 };
    }

    private float SlotX(int place) => itemHeroFormationIconItems[place].Object.Position.X;

    private void SetFront(bool isThree)
    {
        if (GetIsThreeState == isThree)
            return;
        // Heroes keep their index in heroPlayList; only the stand and heading that belong to the
        // index change.
        GetIsThreeState = isThree;
        LayOut();
    }

    /// <summary>Shows the line-up everywhere: slots, figures, marks in the list, power, and whether one can go with it.</summary>
    private void Refresh(bool isCounting)
    {
        // Empty slots get a plus only while more heroes could come than are placed.
        var hasMore = Player.herodataList.Count(CanCome) > heroPlayList.Count(static hero => hero != null);
        for (var i = 0; i < PlaceCount; i++)
        {
            var (slot, hero) = (itemHeroFormationIconItems[i], heroPlayList[i]);
            slot.SetLock(IsLocked(i));
            if (IsLocked(i) && slot.lockLabel != null)
                slot.lockLabel.Text = CityWays.OpensAt(FirstLockFunction + i - AtOnce);
            slot.RefreshUI(hero, true);
            slot.SetPlus(hero == null && hasMore);
            if (kind == LineUpKind.Rows)
                slot.ShowClass();
            else
                slot.ChangeSubscript(true, true, i < AtOnce);
        }

        for (var i = 0; i < itemHeroModul.Count; i++)
        {
            var figure = i < Figures ? heroPlayList[i] : null;
            itemHeroModul[i].RefreshHeroModul(figure);
            if (HeroEmbattlePos.instance.Alive() is { } stage)
                stage.Show(i, figure);
        }

        foreach (var row in heroItemList)
            row.SetPlay(PlaceOf(row.heroData!) >= 0);
        ShowPower(isCounting);
        // CanGo counts place 0 for One, 0 to 2 for Three and 0 to 4 for Rows, so a hero on place 5
        // alone doesn't enable the button.
        ConfirmBtn.SetState(CanGo() ? ButtonState.Normal : ButtonState.CanClickDisabled);
    }

    /// <summary>Somebody has to be there from the start, not only when called or from behind.</summary>
    private bool CanGo() => Array.Exists(heroPlayList[..Math.Min(AtOnce, 5)], static hero => hero != null);

    private void ShowPower(bool isCounting)
    {
        // The player's own record of a hero goes first, the entry's value is the fallback.
        // Rounding waits for the sum: 100.4 and 200.4 show as 301, not 300.
        var power = heroPlayList.Sum(static hero => hero == null ? 0 : Player.GetHeroDataByID(hero.id)?.fc ?? hero.fc);
        CountUp.Show(fcLabel, (long)MathF.Round(power), isCounting);
        if (!isCounting)
            return;
        // Switched off first, since setting an effect active that already is would change nothing.
        _zhanLiEffect.Active = false;
        _zhanLiEffect.Active = true;
    }
}
