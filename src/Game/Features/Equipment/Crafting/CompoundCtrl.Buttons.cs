/*
 * Turns clicks on the combining page into requests to the server, after checking what is unlocked,
 * which colours are chosen and whether the gold suffices. Colours run from 1 to 5, and each
 * combination takes five pieces of one colour. Adding five only fills the places, and the combine
 * button then sends them; combining all skips the places and sends just the kind. Both adding five
 * and combining all count their stock through ByColour, which leaves out the gear the player wants
 * kept. Questions go through Ask, which runs the given action on the right answer.
 */
using Harbour.Engine;

namespace Harbour.Game;

// What the page's buttons do.
public sealed partial class CompoundCtrl
{
    // Rows of what adding five, and combining all, take.
    private const int AddFiveFunction = 61;
    private const int CombineAllFunction = 62;
    /// <summary>
    /// Adding five is refused only when the unlock row has a type other than these two. The level
    /// itself is not compared here.
    /// </summary>
    private const int OpenToAll = 0;
    private const int OpensByLevel = 1;

    private static CCompoundSend Sender => ClientSendDataMgr.GetSingle().GetCompoundSend();

    /// <summary>A colour is combined when all are combined in one go.</summary>
    public bool IsSelect(int colour) => ChosenColours.Contains(colour - 1);

    /// <summary>A colour is taken when five are added.</summary>
    public bool isOneKeyAddScreen(int colour)
    {
        // These lists hold colours from 1, while ChosenColours holds them from 0, which is why
        // IsSelect subtracts one and this does not. An empty list lets every colour through.
        var colours = compoundType == CompoundType.CompoundEquip
            ? CompoundSettingInfo.compoundEquipOneKeyAddScreen : CompoundSettingInfo.compoundMaterialOneKeyAddScreen;
        return colours.Count == 0 || colours.Contains(colour);
    }

    public void OnCompoundSettingBtnClick(object? sender)
    {
        if (compoundType == CompoundType.CompoundEquip)
            Workshop.Open(compoundSettingPanel);
        else
            Workshop.Open(metrialSettingCtrl.Object);
    }

    public void OnEquipToggleClick(object? sender)
    {
        if (CityWays.Enter(GearFunction))
            ChangeKind(CompoundType.CompoundEquip);
    }

    private List<int> ChosenColours => compoundType == CompoundType.CompoundEquip
        ? CompoundSettingInfo.compoundEquipSetIndex : CompoundSettingInfo.compoundMaterialSetIndex;

    /// <summary>
    /// The gold for one combination of five; 0 when the colour has no rule.
    /// </summary>
    private static int CostOf(int colour) => RuleOf(colour)?.syn_gold ?? 0;

    private void OnMetarilToggleClick()
    {
        if (!CityWays.Enter(MaterialFunction))
            return;
        ChangeKind(CompoundType.CompoundMaterial);
        Workshop.Guide(4, 12804);
    }

    /// <summary>
    /// compoundType has to be set before the list is refreshed, because Candidates reads it to pick
    /// gear or materials. currSelectView is dropped first, since CreateItem would otherwise mark a
    /// reused row as selected.
    /// </summary>
    private void ChangeKind(CompoundType kind)
    {
        Workshop.Choose(equipToggle, equipToggleMask, kind == CompoundType.CompoundEquip);
        Workshop.Choose(metarilToggle, metarilToggleMask, kind == CompoundType.CompoundMaterial);
        compoundType = kind;
        currSelectView = null;
        ChangeTitle(kind);
        Sender.SendGetComposeSetting(kind);

        // Gear may have come or gone since it was last listed.
        if (kind == CompoundType.CompoundEquip)
            Workshop.AskForGear();
        OnRefreshItemFromBag();
    }

    private void OnDesBtnClick()
    {
        var rules = CompoundDisPanel.GetComponent<CompoundDisPanelCtrl>()!;
        rules.ShowOrChangeDis(compoundType == CompoundType.CompoundEquip
            ? PropCompoundDisType.EquipCompoundDis : PropCompoundDisType.MaterialsCompoundDis);
    }

    /// <summary>
    /// Gray pieces are sent at once; from Green up the player is asked first. None also counts as
    /// below Green, but then SendCompoundNetMessage stops because five places are not filled.
    /// </summary>
    private void OnCompoundBtnClick()
    {
        var colour = (int)currenSelectGradeType;
        if (Workshop.Gold < CostOf(colour))
            FerrowUtil.ShowNeedGold(null);
        else if (currenSelectGradeType < SelectGradeType.Green)
            SendCompoundNetMessage();
        else
            Ask(101367, TI18N.GetLang(101368), 101369, 101370, SendCompoundNetMessage);
    }

    private void SendCompoundNetMessage()
    {
        // The question may have stood while the places were emptied.
        if (selectCompoundIndex != Five)
            return;
        // The check for five filled places is what allows data to be read without a null test. The
        // ids are copied again for sending, so clearing this list in CompoundWin does not touch
        // the array that was handed over.
        currentCompoundItems = [.. selectIconCtrls.Select(static place => place.data!.Id)];
        Sender.SendCompoundCmd(compoundType, [.. currentCompoundItems]);
        Workshop.EndGuide(12705, 12806);
    }

    private void OnAddFiveBtnClick()
    {
        // Without a row for this function the pattern does not match, and the button goes on as if
        // unlocked.
        if (Tables.Row<UnLockFunctionNode>(AddFiveFunction) is
            { unlock_system_type: not (OpenToAll or OpensByLevel) } row)
        {
            Ask(101375, TI18N.GetLang(101376) + row.condition_parameter + TI18N.GetLang(101379), 101380, 101381, ShowPrivileges);
            return;
        }

        // ByColour runs from colour 1 upwards, so the lowest colour with five spare copies wins.
        // When none has enough, the default tuple comes back and its Copies is null.
        var (colour, copies) = ByColour(colour => isOneKeyAddScreen(colour) && IsReleased(colour) && IsNextGradeReleased(colour))
            .FirstOrDefault(static colour => colour.Copies.Length >= Five);
        if (copies is null)
        {
            Control.Tip(TI18N.GetLang(compoundType == CompoundType.CompoundEquip ? 101371 : 101373));
            return;
        }

        if (Workshop.Gold < CostOf(colour))
        {
            FerrowUtil.ShowNeedGold(null);
        }
        else
        {
            // An item owned five times appears here as five references to the same ItemData, so
            // its row is picked once for each piece.
            foreach (var copy in copies.Take(Five))
            {
                if (Rows.FirstOrDefault(row => row.Name == NameOf(copy.Id))?.GetComponent<CompoundItemPrefabView>() is { } row1)
                    SelectSingleCompound(row1);
            }
        }

        Workshop.Guide(4, 12704);
        Workshop.Guide(5, 12805);
    }

    private void OnOneKeyCompoundBtnClick()
    {
        if (!CityWays.IsOpen(CombineAllFunction))
        {
            var level = Tables.Row<UnLockFunctionNode>(CombineAllFunction)?.condition_parameter;
            Ask(101343, "[ffbc17]" + TI18N.GetLang(101344) + level + TI18N.GetLang(101345), 101346, 101347, ShowPrivileges);
            return;
        }

        var kind = GetCurrStr();
        // With no colour chosen there is nothing to combine, so the right answer leads to the
        // settings instead of sending.
        if (ChosenColours.Count == 0)
        {
            Ask(101348, TI18N.GetLang(101349) + kind + TI18N.GetLang(101350), 101351, 101352,
                () => OnCompoundSettingBtnClick(null));
            return;
        }

        var isGear = compoundType == CompoundType.CompoundEquip;
        var enough = ByColour(IsSelect).Where(static colour => colour.Copies.Length >= Five).ToList();
        // Only full fives cost gold: 12 copies at 100 gold make 12 / 5 = 2 combinations and cost
        // 200, and the two left over are ignored. The product is taken as long so that large
        // stocks do not overflow. If colour 1 is the only one with enough copies, the request goes
        // out without a question.
        if (enough.Count == 0)
            Control.Tip(TI18N.GetLang(isGear ? 101359 : 101366) + kind);
        else if (Workshop.Gold < enough.Sum(static colour => colour.Copies.Length / Five * (long)CostOf(colour.Colour)))
            FerrowUtil.ShowNeedGold(null);
        else if (enough is [{ Colour: 1 }])
            SendAll();
        else if (isGear)
            Ask(101353, TI18N.GetLang(101354) + kind + TI18N.GetLang(101355) + kind + TI18N.GetLang(101356), 101357, 101358,
                SendAll);
        else
            Ask(101360, TI18N.GetLang(101361) + kind + TI18N.GetLang(101362) + kind + TI18N.GetLang(101363), 101364, 101365,
                SendAll);
    }

    private void SendAll() => Sender.SendOneKeyCompound(compoundType);

    /// <summary>Asks with two answers; the right one does it.</summary>
    private void Ask(int title, string text, int left, int right, Action yes)
    {
        Workshop.Open(goldTipPanelCtrl.Object);
        goldTipPanelCtrl.Show(TI18N.GetLang(title), text, TI18N.GetLang(left), TI18N.GetLang(right), null, _ => yes());
    }

    private static void ShowPrivileges()
    {
        var role = playerData.GetInstance().selfData;
        role.openChargeType = OpenChargePanelType.Privilege;
        UIChargeMgr.ShowChargePanel(OpenChargePanelType.Privilege, role.vip);
    }

    /// <summary>What may be combined, and how many of it.</summary>
    private IEnumerable<(ItemData Item, int Count)> Spare()
    {
        // The kept number is taken off each gear entry: a count of 7 with 2 kept leaves 5, and a
        // count of 2 leaves 0 and drops out. Materials have no such reserve.
        var kept = compoundType == CompoundType.CompoundEquip ? CompoundSettingInfo.compoundEquipSaveIndex : 0;
        return Candidates().Select(item => (item, item.Count - kept)).Where(static spare => spare.Item2 > 0);
    }

    private static IEnumerable<ItemData> Copies((ItemData Item, int Count) spare) => Enumerable.Repeat(spare.Item, spare.Count);

    /// <summary>All copies of the colours that are wanted, colour by colour.</summary>
    private IEnumerable<(int Colour, ItemData[] Copies)> ByColour(Func<int, bool> isWanted)
    {
        // A lookup gives an empty sequence for a colour that has no items, so such a colour yields
        // an empty array. The arrays are built only as the result is walked, so a caller that
        // stops early skips the later colours.
        var spare = Spare().ToLookup(static spare => ColourOf(spare.Item.Id));
        return Enumerable.Range(1, Colours).Where(isWanted)
            .Select(colour => (colour, spare[colour].SelectMany(Copies).ToArray()));
    }
}
