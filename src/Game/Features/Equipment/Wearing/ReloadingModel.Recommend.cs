/*
 * Picks one piece to recommend on the gear page, for the chosen place or else for the hero's
 * places in turn. Recommend first asks RecommendEquip for something listed from the bag, and only
 * if no place yields one does it ask CheckRecommendEquipHigh for something from the whole item
 * table. Show hands the result to the recommendation block, with a caption and the handler for its
 * button. The handlers then set EquipItemData, which the methods for wearing and finding read, or
 * open the compound panel with currentItem.
 */
using Harbour.Engine;

namespace Harbour.Game;

// What would suit the hero best: out of the bag, or else whatever there is in the world.
public sealed partial class ReloadingModel
{
    /// <summary>
    /// Besides naming the sprite it tells Show that the piece comes from the bag: the red point and
    /// the caption's colour hang on it.
    /// </summary>
    private const string Own = "huanganniu";
    private const string Elsewhere = "lananniu";
    /// <summary>The captions on those buttons.</summary>
    private static readonly Colour OnOwn = Colour.FromBytes(0x4A, 0x1F, 0x08);
    private static readonly Colour OnElsewhere = Colour.FromBytes(0xFF, 0xF6, 0xE0);

    private const int PutOnText = 101498;
    private const int CombineText = 101450;
    private const int FindText = 101503;

    /// <summary>What the bag holds of the recommended piece: itself, or its fragments.</summary>
    public ItemData? currentItem;

    private void Recommend()
    {
        // With neither a chosen place nor a hero this is empty: both passes fall through and
        // nothing is recommended.
        EquipData[] places = selectItem?.Data is { } chosen ? [chosen] : [.. (Hero?.equipSite ?? []).Values];
        foreach (var place in places)
        {
            if (RecommendEquip(place) is not { } piece)
                continue;
            // Kept for OnComposite: it stays the fragments themselves, while the block shows the
            // piece they make.
            currentItem = piece;
            if (IsFragment(piece))
                Show(new EquipBagItemData(piece.Node.target_id) { Describe = DataHelp.CheckPlace(place.Site) }, CombineText, Own, OnComposite);
            else
                Show(piece, PutOnText, Own, PutOnEquip);
            return;
        }

        // Reached only after each place failed above, so a bag piece for the last place goes
        // before anything elsewhere for the first.
        foreach (var place in places)
        {
            if (CheckRecommendEquipHigh(place) is not { } row)
                continue;
            var text = (selectItem == null, equipList.Count == 0) switch
            {
                (false, true) => 101497, (false, false) => 101496, (true, true) => 101500, (true, false) => 101499,
            };
            Show(new EquipBagItemData(row.props_id) { Describe = DataHelp.CheckPlace(place.Site) }, text, Elsewhere, PutOnEquip);
            return;
        }

        (m_Context.RecommendEquipIsShow, m_Context.NoRecommendEquipIsShow) = (false, true);
        SetRedPoint(false);
    }

    /// <summary>The best of what is listed and free, if it is better than what is worn.</summary>
    private EquipBagItemData? RecommendEquip(EquipData place)
    {
        // Fragments are weighed by the gain of the piece they make, but by their own level and
        // place. A missing hero makes the level test false, so nothing is left.
        var best = equipList
            .Where(piece => piece.heroId == 0 && piece.Node.props_lv <= Hero?.lvl && piece.Node.place == place.Site && Fits(piece.Node)
                && GearFinds.GainOf(IsFragment(piece) ? new ItemData(piece.Node.target_id).Node : piece.Node, Hero) > 0)
            .OrderByDescending(static piece => piece.Node.recommended_priority).ThenByDescending(static piece => piece.Node.props_lv)
            .ThenBy(static piece => piece.Node.types).FirstOrDefault();
        // An empty place takes the best as it is; otherwise its level must be truly higher: over a
        // worn level 20, a 20 gives null and a 25 is returned.
        return best != null && best.Id != place.EquipId && (place.EquipId < 1 || place.Level < best.Node.props_lv) ? best : null;
    }

    /// <summary>The best that the hero could wear at all, if it is better than what is worn.</summary>
    private static ItemNodeState? CheckRecommendEquipHigh(EquipData place)
    {
        // Only whether the hero's list has entries counts here; the entries themselves aren't
        // compared.
        if (Hero?.node?.recommendEquip?.value is not { Count: > 0 })
            return null;
        var best = GameLibrary.Instance().ItemStateList.Values
            .Where(row => row.released == 1 && row.types == (int)ItemType.Equip && row.place == place.Site && row.props_lv <= Hero.lvl && Fits(row) && GearFinds.GainOf(row, Hero) > 0)
            .MaxBy(static row => row.props_lv);
        return best != null && best.props_id != place.EquipId && (place.EquipId < 1 || place.Level < best.props_lv) ? best : null;
    }

    private static void SetRedPoint(bool isShown) => EquipModel.instance.Alive()?.SetReplaceEquipRedPointState(isShown);

    private void Show(EquipBagItemData piece, int text, string button, Action<SceneObject, PutOnType> action)
    {
        (m_Context.RecommendEquipIsShow, m_Context.NoRecommendEquipIsShow) = (true, false);
        SetRedPoint(button == Own);
        // The flags and the red point above are set even when there is no block to fill.
        if (RecommendEquipModel.instance.Alive() is not { } block)
            return;
        block.m_Context.Data = piece;
        (block.mOnItemBtnClicked, block.mPutOnBtnClicked) = (OnRecommendItemBtnClicked, action);
        block.PutOnEquip.text = TI18N.GetLang(text);
        btnSprite.SpriteName = button;
        block.PutOnEquip.Label!.Colour = button == Own ? OnOwn : OnElsewhere;
    }

    private void OnRecommendItemBtnClicked(SceneObject? sender, PutOnType type)
    {
        putOnType = type;
        if (RecommendEquipModel.instance.Alive()?.m_Context is not { Data: { } piece } block)
            return;
        EquipItemData = piece;
        EnablePutOn(0);
        OnItemBtnClickeHandle(block);
    }

    /// <summary>Puts the recommended piece on, or tells where to find it.</summary>
    private void PutOnEquip(SceneObject? sender, PutOnType type)
    {
        putOnType = type;
        // OnEquipIngClicked reads EquipItemData, so the recommended piece has to replace the
        // chosen one before that call.
        EquipItemData = RecommendEquipModel.instance.Alive()?.m_Context.Data ?? EquipItemData;
        if (sender.Alive()?.GetComponent<GUISingleButton>() is not { } button)
            return;
        if (button.text == TI18N.GetLang(FindText))
        {
            GoodsGetEquipWay();
            return;
        }

        OnEquipIngClicked();
        var guide = SublineTaskManager.Instance;
        if (guide.currTaskId is 12603 or 12604)
            guide.GoOn(guide.currTaskId == 12603 ? 3 : 4);
    }

    private void OnComposite(SceneObject? sender, PutOnType type) =>
        Control.ShowGUI(UIPanelID.UICompounPanel, [currentItem]);
}
