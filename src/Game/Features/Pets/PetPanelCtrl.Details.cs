/*
 * Draws the chosen pet's numbers, skills and food, and handles the buttons that feed, train and
 * awaken it. ReFreshData redraws the details and relies on level and isNewPet, which the rest of
 * the class sets, to decide whether bars run or stand. SetFoodValue copies the food counts from
 * the model into the three ItemData objects, and CanEat and OnFoodClick read them there. The
 * buttons send requests or open other panels; what changes on the server comes back through
 * ReceiveData.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The chosen pet, and what the player can do for it.
public sealed partial class PetPanelCtrl
{
    private void ReFreshData(PetInfo pet)
    {
        ShowName(pet);
        ShowLock(pet);
        petLv.text = FerrowUtil.WithLevel(PetLook.Words("CW_CW_003"), pet.lv);
        CountUp.Show(petFightScore.Label!, pet.fightScore, !isNewPet,
            static power => PetLook.Words("CW_CW_002") + FerrowUtil.Amount(power));
        // A level without a row, or with exp 0, leaves needed at 0, and the text is then empty.
        // Otherwise eaten and pooled food are added and capped: 80 + 50 of 100 reads 100/100. The
        // bar also gets the levels gained since level was last noted, so 10 to 12 passes 2, and a
        // drop passes 0.
        var needed = Tables.Row<PetLevelNode>(pet.lv)?.exp ?? 0;
        Fill(expValueSp, PetInfo.Share(pet.currExp, needed), Math.Max(0, pet.lv - level));
        expVlaue.text = needed > 0
            ? $"{FerrowUtil.Amount(Math.Min(pet.currExp + pet.expPool, needed))}/{FerrowUtil.Amount(needed)}" : "";
        (GUISingleSprite, GUISingleLabel, GUISingleLabel)[] parts =
        [
            (hpValueSp, hpValueLabel, hpTip1Value), (wuGongValueSp, wuGongValueLabel, wuGongTip1Value),
            (moGongValueSp, moGongValueLabel, moGongTip1Value), (wuFangValueSp, wuFangValueLabel, wuFangTip1Value),
            (moFangValueSp, moFangValueLabel, moFangTip1Value),
        ];
        foreach (var (attribute, (bar, talent, value)) in pet.Attributes.Zip(parts))
        {
            Fill(bar, PetInfo.Share(attribute.Talent, attribute.Limit), 0);
            talent.text = $"{FerrowUtil.Amount(attribute.Talent)}/{FerrowUtil.Amount(attribute.Limit)}";
            value.text = PetInfo.Written(attribute.Base, attribute.Trained);
        }

        // The tuple after these lines notes the level and clears isNewPet. It has to stay last,
        // because the bars above still compare with the old values.
        mainSkill = pet.skills?.FirstOrDefault() ?? 0;
        PetLook.ShowSkill(mainSkillIcon, mainSkill);
        ShowPassives(pet);
        (level, isNewPet) = (pet.lv, false);
    }

    /// <summary>Bars run when the same pet has changed; another one's stand at once.</summary>
    private void Fill(GUISingleSprite bar, float share, int levels) =>
        bar.Object.GetOrAddComponent<FillUp>().Show(share, levels, !isNewPet);

    private void ShowName(PetInfo pet)
    {
        petName.text = Label.Escape(pet.Name);
        petName.Label!.Colour = FerrowUtil.GetRGBAColorByGrade(pet.Grade, 0);
    }

    private void ShowLock(PetInfo pet) => lockBtn.spriteName = pet.isLock ? "suoding" : "weisuoding";

    /// <summary>Each star after the first opens one of the things that the pet has learned.</summary>
    private void ShowPassives(PetInfo pet)
    {
        foreach (var (place, slot) in passivitySkill.Sprites.Index())
        {
            // There may be fewer frames than slots. A slot without a frame is only shown or
            // hidden; its icon and state are left alone.
            var frame = skillFrame.Sprites.ElementAtOrDefault(place);
            var skill = pet.passivitySkills.ElementAtOrDefault(place);
            slot.Object.Active = skill != null;
            if (frame == null)
                continue;
            frame.Object.Active = skill != null;
            if (skill == null)
                continue;
            PetLook.ShowSkill(slot, frame, skill);
            // With place counted from 0, a pet of star 1 has no open slot (1 < 1 fails), star 2
            // opens the first and star 5 the first four. Closed ones still take clicks, so their
            // skill can be read.
            slot.state = place + 1 < pet.star ? ButtonState.Normal : ButtonState.CanClickDisabled;
        }
    }

    private void ShowSkill(long skill, SceneObject icon, int place)
    {
        // Place 0 is the main skill and learned ones count from 1. Callers pass 0 as the skill
        // when a finger lifts or a slot is empty, and nothing opens.
        if (skill != 0)
            Control.ShowGUI(UIPanelID.PetSkillDes, [skill, icon.LocalPosition, place, info]);
    }

    /// <summary>Light on the skill that has taken another's place.</summary>
    private void ShowExchange()
    {
        // The index is used up at once: set to -1 it matches no slot, so a later message does not
        // light the same slot again.
        var place = passivitySkill.Sprites.ElementAtOrDefault(Model.skillIndex);
        Model.skillIndex = -1;
        if (place == null)
            return;
        // One effect is spawned and then moved from slot to slot. Spawning can fail, hence the
        // second test.
        if (skillEffect == null)
            skillEffect = EffectPool.Instance.Spawn(Exchange);
        if (skillEffect == null)
            return;
        skillEffect.SetParent(place.Object, Keep.Nothing);
        skillEffect.SetLayerOfTree(UiRoot.Layer);
        skillEffect.GetOrAddComponent<RenderQueueModifier>().m_target = place.Sprite;
        // The effect may still be active from the last exchange, so it is switched off first to
        // make the next line a real change.
        skillEffect.Active = false;
        skillEffect.Active = true;
    }

    private void SetFoodValue()
    {
        Set(ref foodGreen, Model.foodGreen, folder1Btn, folder1ItemId);
        Set(ref foodBlud, Model.foodBlud, folder2Btn, folder2ItemId);
        Set(ref foodPurple, Model.foodPurple, folder3Btn, folder3ItemId);

        static void Set(ref int shown, int count, GUISingleButton button, ItemData food)
        {
            count = Math.Max(0, count);
            // Skips the label when nothing changed. The fields start at -1, which a count cut off
            // at 0 cannot equal, so the first call writes even a 0.
            if (shown == count)
                return;
            // The ItemData gets the count too, because CanEat and OnFoodClick go by food.Count.
            shown = food.Count = count;
            button.text = FerrowUtil.Amount(count);
        }
    }

    /// <summary>The tab's dot leads on to who can grow, and to what makes them.</summary>
    private void ShowDots()
    {
        // CanEat reads the counts that SetFoodValue stores, so dots drawn before it has run go by
        // old food. A cell without a pet gets no dot.
        foreach (var cell in itemViewDic.Values)
            cell.IsWaiting = cell.petInfo is { } pet && (CanEat(pet) || CanTrain(pet));
        folderBtn.Object.Find("RedDot")!.Active = info != null && CanEat(info);
        upBtn.Object.Find("RedDot")!.Active = info != null && CanTrain(info);
    }

    /// <summary>
    /// One of the team would gain a level from what food there is. Without any, what was eaten before stays for later.
    /// </summary>
    private bool CanEat(PetInfo pet) => pet.isPerch && pet.lv < playerData.GetInstance().selfData.level
        && Tables.Row<PetLevelNode>(pet.lv)?.exp is > 0 and var needed
        && Foods.Sum(static food => food.Food.Count * food.Food.Node.pet_exp) is > 0 and var food
        && pet.currExp + pet.expPool + food >= needed;

    /// <summary>There is enough for another training of one of the team, or all are done and a star waits.</summary>
    private static bool CanTrain(PetInfo pet)
    {
        if (!pet.isPerch || RowOf(pet.star) is not { } row)
            return false;
        // trainNum counts over all stars, so the trainings of earlier stars are taken off: at star
        // 3 with 25 done and 10 asked for stars 1 and 2 each, 5 belong to this star. Star must be
        // at least 1 here, as Range throws on a negative count.
        var trained = pet.trainNum - Enumerable.Range(1, pet.star - 1).Sum(star => RowOf(star)?.fosterTimes ?? 0);
        // While trainings remain, each listed cost must be covered; a null list or an entry
        // without both item and amount counts as not covered. With all done, the answer is whether
        // a row for the next star exists.
        return trained < row.fosterTimes
            ? row.fosterExpend?.All(static cost =>
                cost is [var thing, var need, ..] && PetLook.Goods.GetItemCountById(thing) >= need) == true
            : RowOf(pet.star + 1) != null;

        // Rows are keyed by petId plus star, so a null result also means that the star does not
        // exist for this pet.
        PetUpstarNode? RowOf(int star) => Tables.Row<PetUpstarNode>(pet.petId + star);
    }

    private void OnFolderClick()
    {
        folderIsOpen = !folderIsOpen;
        foreach (var (button, frame, slide, _) in Foods)
        {
            // folderIsOpen is read when the slide ends, not now, so a click during the slide still
            // ends in the latest state. The button stays active until then so that it can be seen
            // sliding back, while its frame vanishes as closing begins.
            slide.Finished = () => button.Object.Active = frame.Object.Active = folderIsOpen;
            button.Object.Active = true;
            frame.Object.Active = folderIsOpen;
            slide.Play(backwards: !folderIsOpen);
        }

        if (SublineTaskManager.Instance.currTaskId == 13608)
            SublineTaskManager.Instance.GoOn(9);
    }

    private void OnFoodClick(ItemData food)
    {
        if (food.Count == 0)
        {
            PetLook.ShowWay(food.Id);
            return;
        }

        Ask(pet => Control.ShowGUI(UIPanelID.UIPetEatPanel, [food, pet, (Action<long, int>)((item, count) =>
        {
            // The level is noted just before sending, so that OnFed can tell from the reply
            // whether the pet has grown.
            level = pet.lv;
            PetLook.Send.SendEat(pet.serverId, item, count);
        })]));
    }

    private void OnAwakenClick() => Ask(pet =>
    {
        if (Tables.Row<PetAwkenNode>(pet.Grade) is not { } row)
            return;
        // With isAwakenTip set the question is skipped. Otherwise the panel gets CheckAwaken to
        // call back, and a second callback that stores the player's choice in the model.
        if (Model.isAwakenTip)
            CheckAwaken(row);
        else
            Control.ShowGUI(UIPanelID.UIPetAwkenPanel,
                [row, (Action<PetAwkenNode?>)CheckAwaken, Model.isAwakenTip,
                    (Action<bool>)(static isOn => Model.isAwakenTip = isOn)]);
    });

    private void CheckAwaken(PetAwkenNode? row)
    {
        // info is tested again because this can be called back from the other panel, after
        // HideHandler has cleared it. Only the first cost of the row is checked.
        if (info == null || row?.petAwakenExpend is not [[var item, var need, ..], ..])
            return;
        // awakenItemIDs and awakenItemNum run side by side, so the place in one is the place in
        // the other. An item missing from either ends here, without a request or a hint.
        var place = Array.IndexOf(Model.awakenItemIDs ?? [], item);
        if (place < 0 || Model.awakenItemNum?.ElementAtOrDefault(place) is not { } have)
            return;
        if (have < need)
            PetLook.ShowWay(item);
        else
            PetLook.Send.SendPets_awake_req(info.serverId);
    }

    /// <summary>To the end of a long list, and back to its beginning.</summary>
    private void OnListClick()
    {
        isUpOrDown = !isUpOrDown;
        rotateZSp.LocalAngles = new System.Numerics.Vector3(0, 0, isUpOrDown ? 90 : -90);
        listTw.Play(backwards: !isUpOrDown);
        if (isUpOrDown)
            scrollView.SetDragAmount(0, 1, false);
        else
            scrollView.ResetPosition();
    }
}
