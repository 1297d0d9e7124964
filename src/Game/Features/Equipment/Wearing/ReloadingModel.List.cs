using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// What the hero could wear: the list, and the piece that was chosen in it.
public sealed partial class ReloadingModel
{
    /// <summary>What is listed, in its order, and the fragments for the chosen place.</summary>
    public List<EquipBagItemData> equipList = [];
    public List<EquipBagItemData> equipDebrisList = [];

    /// <summary>The rows that exist; they take turns in showing what is listed.</summary>
    public List<SceneObject> uiList = [];

    /// <summary>The place of the chosen row in the list; -1 for none.</summary>
    public int mindex = -1;

    private readonly int selfLevel = playerData.GetInstance().selfData.level;

    /// <summary>Lists anew what could be worn, and recommends something.</summary>
    public void InitEquipListData()
    {
        var fragments = playerData.GetInstance().baginfo.itemlist
            .Where(item => item.Types == (int)ItemType.Debris && item.Count >= item.Node.Synthetic_quantity)
            .Select(static item => new EquipBagItemData(item.Id) { Count = item.Count });
        equipListObj.Active = EquipBagModel.Instance.bagItems.Count > 0;
        if (selectItem?.Data is { } place)
        {
            equipDebrisList = [.. fragments.Where(fragment => fragment.Node.place == place.Site)];
            equipList = [.. EquipBagModel.Instance.bagItems.Where(piece => piece.Node.place == place.Site && IsWanted(piece) && Fits(piece.Node))];
            equipList.AddRange(equipDebrisList);
        }
        else
        {
            equipList = [.. EquipBagModel.Instance.bagItems.Where(piece => IsWanted(piece) && Fits(piece.Node))];
            equipList.AddRange(fragments);
        }

        Recommend();
        notSelectEquipSite.Active = equipList.Count == 0;

        // The only one of its kind stands above the list already.
        if (m_Context.RecommendEquipIsShow && RecommendEquipModel.instance.Alive()?.m_Context.Data is { } best)
            equipList.RemoveAll(piece => piece is { heroId: 0, Count: 1 } && piece.Id == best.Id);
        InitEquipList();
    }

    /// <summary>Whether the hero's trade allows it.</summary>
    private static bool Fits(ItemNodeState row) => Hero is { } hero && GearFinds.Suits(row, hero);

    private static bool IsFragment(EquipBagItemData piece) => piece.Node.types == (int)ItemType.Debris;

    private bool IsWanted(EquipBagItemData piece) => IsStateWanted(piece) && IsColourWanted(piece);

    private bool IsStateWanted(EquipBagItemData piece) =>
        selectArr.Contains(piece.heroId > 0 ? EquipScreenType.AlreadyEquip : EquipScreenType.NotEquip);

    /// <summary>The fifth digit of a piece's number is its colour. Red has no box of its own: it goes with orange.</summary>
    private bool IsColourWanted(EquipBagItemData piece) =>
        piece.Id.ToString(CultureInfo.InvariantCulture) is { Length: > 4 } digits
        && selectArr.Contains((EquipScreenType)Math.Min(digits[4] - '0', (int)EquipScreenType.Orange));

    private void InitEquipList()
    {
        if (cwl.OnInitUI(preItem, equipList.Count) is not { Count: > 0 } rows)
            return;
        uiList = rows;
        equipList =
        [
            .. equipList.OrderBy(static piece => !IsFragment(piece)).ThenBy(static piece => !IsFragment(piece) && piece.heroId != 0)
                .ThenBy(static piece => piece, Comparer<EquipBagItemData>.Create(SortByLevel)),
        ];
        for (var i = 0; i < uiList.Count; i++)
        {
            uiList[i].Name = i.ToString(CultureInfo.InvariantCulture);
            SetItemUIData(uiList[i], i);
        }

        cwl.SetWrap();
    }

    /// <summary>What suits the player's level comes first, then what is below it, and at last what has to wait.</summary>
    private int SortByLevel(EquipBagItemData x, EquipBagItemData y)
    {
        var (first, second) = (x.Node.props_lv, y.Node.props_lv);
        return first == selfLevel && second == selfLevel ? x.Node.place.CompareTo(y.Node.place)
            : first < selfLevel && second < selfLevel ? second.CompareTo(first)
            : first.CompareTo(second);
    }

    private void SetItemUIData(SceneObject row, int index)
    {
        if (index >= equipList.Count)
            return;
        row.Name = index.ToString(CultureInfo.InvariantCulture);
        var model = row.GetComponent<ChangeEquipItemModel>()!;
        (model.m_Context.btn, model.m_Context.countLable) = (model.btn.Object, model.countLable.Object);
        model.m_Context.Data = equipList[index];
        if (IsGain(equipList[index]))
            model.m_Context.LevelLabel += $"  [2dd740]{TI18N.GetLang("GearIsBetter")}[-]";
        model.m_Context.SelectIconIsShow = index == mindex;
        model.mOnItemBtnClicked = OnItemBtnClicked;
    }

    /// <summary>The hero could wear the piece now, and would gain by it without losing anything, or it is twice as strong as what the player has chosen.</summary>
    private static bool IsGain(EquipBagItemData piece)
    {
        var row = piece.Node;
        if (IsFragment(piece) || piece.heroId != 0 || Hero is not { } hero || row.props_lv > hero.lvl || !hero.equipSite.TryGetValue(row.place, out var place))
            return false;
        if (place.EquipId != 0 && new ItemData(place.EquipId).Node is var chosen && GearChoice.IsChosen(chosen) && GearFinds.PowerOf(row) >= 2 * GearFinds.PowerOf(chosen))
            return true;
        var worn = place.EquipId == 0 ? null : place.EquipItemData?.Node.propertylist;
        var gains = (row.propertylist ?? []).Select((value, i) => value - (worn?.ElementAtOrDefault(i) ?? 0)).ToArray();
        return gains.Any(static gain => gain > 0) && gains.All(static gain => gain >= 0);
    }

    /// <summary>Marks the row of an index; -1 marks none.</summary>
    private void Mark(int index)
    {
        mindex = index;
        foreach (var row in uiList)
            row.GetComponent<ChangeEquipItemModel>()!.m_Context.SelectIconIsShow = row.Name == index.ToString(CultureInfo.InvariantCulture);
    }

    private void OnItemBtnClicked(SceneObject row, PutOnType type)
    {
        putOnType = type;
        Mark(FerrowUtil.StringToInt(row.Name));
        var context = row.GetComponent<ChangeEquipItemModel>()!.m_Context;
        EquipItemData = context.Data;
        EnablePutOn(EquipItemData?.heroId ?? 0);
        OnItemBtnClickeHandle(context);
    }

    /// <summary>Only what the player has can be put on; who is too small for it is told so.</summary>
    private void EnablePutOn(long wearer)
    {
        var isThere = EquipItemData != null && EquipBagModel.Instance.GetCountById(EquipItemData.Id, wearer) >= 1;
        EquipTipEquipBtn.state = EquipSiteAndEquipTipEquipBtn.state = !isThere ? ButtonState.Disabled
            : Hero?.lvl < EquipItemData!.Node.props_lv ? ButtonState.CanClickDisabled : ButtonState.Normal;
    }

    /// <summary>Describes the chosen piece, beside what is worn at its place.</summary>
    private void OnItemBtnClickeHandle(ChangeEquipItemContext chosen)
    {
        if (chosen.Data is not { } piece || (selectItem?.Data ?? Hero?.equipSite.GetValueOrDefault(piece.Node.place)) is not { } place)
            return;
        HideTips();
        if (place.EquipId == 0)
        {
            equipTip.Active = true;
            if (EquipTipModel.instance.Alive() is { } tip)
                tip.m_Context.Data = piece;
            return;
        }

        equipSiteAndEquipTip.Active = true;
        if (EquipLeftModel.instance.Alive() is { } left)
            left.m_Context.Data = place;
        if (EquipRightModel.instance.Alive() is { } right)
            (right.m_Context.ComparEquipData, right.m_Context.Data) = (place, piece);
    }
}
