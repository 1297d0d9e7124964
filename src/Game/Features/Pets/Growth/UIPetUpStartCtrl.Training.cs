/*
 * Shows the training of the selected star and handles its buttons. InitUI hides all
 * state-dependent parts, then ShowTraining brings back either the training controls or, once the
 * star is fully trained, its grade and the way to the next star. OnTrainClick sends the request,
 * ShowTrainResult displays the gain held in Model, and GiveUp clears that gain and returns to
 * InitUI. The cost in da comes from ShowConsume, which must run before OnTrainClick can act.
 * UIPetUpStariPromote separately presents a pet that has gained a star.
 */
using Harbour.Engine;

namespace Harbour.Game;

// The star that is shown: how far it has been trained, and what comes next.
public sealed partial class UIPetUpStartCtrl
{
    private static readonly Colour Half = Colour.White.WithAlpha(0.5f);

    private void InitUI()
    {
        // Everything is switched off first, because the steps below just switch parts on; a part
        // left out of this list would stay visible from the previous state.
        foreach (var part in (GUIComponentBase[])
            [retainDes, rightAttribete, upStarBtn, starDes, defaultDes, consume, retainBtn, trainBtn, giveUpBtn, trainScoreInfo])
            part.Object.Active = false;
        ready.Active = false;
        pressTipLabel.text = currentSelectStar + PetLook.Words("CW_SX_005");
        // A pet without an entry in Model keeps the dictionary held so far.
        if (info != null)
            TrainDic = Model.petTrainDetailInfos.GetValueOrDefault(info.serverId) ?? TrainDic;
        trainInfo = TrainDic?.GetValueOrDefault(currentSelectStar);
        if (trainInfo != null)
            ShowTraining(trainInfo);
        // Runs even for a star without training data, and stores the price that OnTrainClick
        // checks.
        ShowConsume();
    }

    private void ShowTraining(PetTrainDetailInfo training)
    {
        // Has to match the order of Gains, since the two are paired by position and the longer
        // one's rest is dropped.
        GUISingleLabel[] values = [leftHpAttributeLabel, leftWuGongAttributeLabel, leftFaGongAttributeLabel,
            leftWuFangAttributeLabel, leftMoFangAttributeLabel];
        foreach (var (label, gain) in values.Zip(training.Gains))
            CountUp.Show(label.Label!, gain, true);
        // Keeps a missing row or a zero fosterTimes out of the division below.
        if (node is not { fosterTimes: > 0 } row)
            return;
        // The cast comes before the division; 3 of 10 would otherwise be 0 and not 0.3.
        ShowProgress((float)training.TrainNum / row.fosterTimes);
        pressSlider.text = $"{training.TrainNum}/{row.fosterTimes}";
        if (training.TrainNum < row.fosterTimes)
        {
            (rightTitleTipLabel.text, trainGrad.text) = (PetLook.Words("CW_SX_003"), GetTrainScoreDes(TrainScoreType.Cultures));
            defaultDes.Object.Active = consume.Object.Active = trainBtn.Object.Active = true;
            return;
        }

        // CalculatePetGrade gets score by reference, so the text and slider below have to follow
        // the call. A score of 87.6 reads 87%, cut off and not rounded, and fills the slider to
        // 0.876.
        var score = 0f;
        var grade = CalculatePetGrade(ref score, row, training);
        trainScoreInfo.Object.Active = true;
        trainGrad.text = trainAllScore.text = GetTrainScoreDes(grade);
        (trainScoreSlider.text, trainScoreSlider.value) = ($"{(int)score}%", score / 100);
        rightTitleTipLabel.text = PetLook.Words("CW_SX_020");
        ShowStarButton(training);
    }

    private void ShowProgress(float share)
    {
        // Stops the fill still running, or two routines would pull the slider to different ends.
        if (filling != null)
            StopRoutine(filling);
        // An empty slider jumps straight to its share; from any other value it glides there.
        if (pressSlider.value == 0)
            pressSlider.value = share;
        else
            filling = StartRoutine(PlayExpTween(pressSlider.value, share));
    }

    private void ShowStarButton(PetTrainDetailInfo training)
    {
        var isTop = training.Star >= training.MaxStar;
        starDes.Object.Active = isTop;
        starDes.text = PetLook.Words("CW_SX_023");
        if (isTop)
            return;
        // The button works just for the star that the pet stands at; for another one it is
        // disabled and carries a different text.
        var isNext = training.Star == info?.star;
        upStarBtn.state = isNext ? ButtonState.Normal : ButtonState.Disabled;
        upStarBtn.text = PetLook.Words(isNext ? "CW_SX_010" : "CW_SX_029");
        upStarBtn.Object.Active = true;
        ready.Active = isNext;
    }

    private void ShowConsume()
    {
        if (node?.fosterExpend is not [[var item, var need, ..], ..])
            return;
        da = new ItemData(item) { Count = need };
        PetLook.ShowIcon(consume, item);
        consume.text = PetLook.HaveAndNeed(item, need);
        // When short of the item, the button isn't fully disabled, because OnTrainClick answers
        // that case by showing where to get it.
        trainBtn.state = PetLook.Goods.GetItemCountById(item) >= need ? ButtonState.Normal : ButtonState.CanClickDisabled;
    }

    private void RebirthConsume()
    {
        // Length counts all cells of the rectangular array, so a single row of item and amount
        // gives 2 and passes.
        if (petAwkenNode?.petRebirthExpend is not { Length: > 1 } cost)
            return;
        PetLook.ShowIcon(rebirthConsume, cost[0, 0]);
        rebirthConsume.text = PetLook.HaveAndNeed(cost[0, 0], cost[0, 1]);
        rebirthBtn.state = PetLook.Goods.GetItemCountById(cost[0, 0]) >= cost[0, 1] ? ButtonState.Normal
            : ButtonState.CanClickDisabled;
    }

    /// <summary>A box for each star that the pet has, in the colour of how well it was trained.</summary>
    private void InitChexBoxData()
    {
        // Writes straight into the TrainDic field, so a pet that Model doesn't know leaves it
        // null.
        if (info == null || !Model.petTrainDetailInfos.TryGetValue(info.serverId, out TrainDic))
            return;
        foreach (var (place, box) in checkBoxs.GetBoxList().Index())
        {
            // Boxes count from 0 and stars from 1: the first box stands for star 1, and its row
            // has the key petId + 1.
            var star = place + 1;
            box.Object.Active = star <= info.star;
            if (star <= info.star)
                box.text = $"{star}";
            var score = 0f;
            var row = Tables.Row<PetUpstarNode>(info.petId + star);
            var colour = GetChexSpriteName(star <= info.star ? CalculatePetGrade(ref score, row, TrainDic.GetValueOrDefault(star))
                : TrainScoreType.None);
            // The same place picks the background, so there must be at least as many sprites as
            // boxes.
            var back = starCheckBg.Sprites[place];
            // Without a grade colour, a star the pet has gets one plain sprite and a star it lacks
            // another, both half transparent.
            back.spriteName = colour.Length > 0 ? colour : star <= info.star ? "bai" : "hui";
            back.Sprite.Colour = colour.Length > 0 ? Colour.White : Half;
        }
    }

    private void OnTrainClick()
    {
        if (info == null || da == null)
            return;
        // Asks the bag again at the click, since the button's state may date from an earlier
        // count.
        if (PetLook.Goods.GetItemCountById(da.Id) < da.Count)
        {
            PetLook.ShowWay(da.Id);
            OnCloseClick();
            return;
        }

        MessageController.Instance.Send(MessageID.pets_train_up_req, new JsonMap
        {
            ["petInstanceId"] = info.serverId, ["choices"] = arrayAttributes, ["star"] = currentSelectStar,
        }, C2SMessageType.ActiveWait);
    }

    private void ShowTrainResult()
    {
        consume.Object.Active = starDes.Object.Active = trainBtn.Object.Active = defaultDes.Object.Active = false;
        retainBtn.Object.Active = giveUpBtn.Object.Active = rightAttribete.Object.Active = retainDes.Object.Active = true;
        // Finds the first attribute that gained; with no gain above zero the method ends before
        // the result texts are set. The place also indexes fosterAttr and attributesName, so all
        // three need the same order.
        var place = Array.FindIndex(Model.trainArray, static gain => gain > 0);
        if (place < 0)
            return;
        // The second and third numbers of the entry are the range, so a gain of 12 out of 5 to 20
        // reads +12 (5-20).
        if (node?.fosterAttr?.ElementAtOrDefault(place) is [_, var least, var most, ..])
            rightAttributeLabel.text = $"{GetColor(Model.TrainScore)}+{Model.trainArray[place]}[-] [FFCD81]({least}-{most})[-]";
        trainScore.text = GetTrainScoreDes(Model.TrainScore);
        rightNameLabel.text = attributesName.ElementAtOrDefault(place) ?? "";
        Play("peiyangshengji_ef", rightNameLabel.Label!);
        PetLook.Say(Model.TrainScore >= TrainScoreType.Rare ? "reward" : "count");
    }

    private void OnGiveUpClick()
    {
        // A perfect result asks before it is thrown away; a lesser one goes at once.
        if (Model.TrainScore == TrainScoreType.Perfect)
            Confirm("CW_SX_018", GiveUp);
        else
            GiveUp();
    }

    private void GiveUp()
    {
        // Discards the result in Model alone and sends nothing. Clearing comes before InitUI,
        // which then shows the star as it was before this result.
        Array.Clear(Model.trainArray);
        Model.TrainScoreInt = (int)TrainScoreType.None;
        InitUI();
    }

    private void OnRebirthClick()
    {
        if (info == null || petAwkenNode?.petRebirthExpend is not { Length: > 1 } cost)
            return;
        // Checked before the cost, so a star that was never trained gets the tip and not the
        // search for the item.
        if (trainInfo is not { TrainNum: > 0 })
        {
            Control.Tip(PetLook.Words("CW_SX_028"));
        }
        else if (PetLook.Goods.GetItemCountById(cost[0, 0]) >= cost[0, 1])
        {
            // The star is read when the player confirms, not when the box opens.
            Confirm("CW_SX_011", () => MessageController.Instance.Send(MessageID.pets_train_reborn_req,
                new JsonMap { ["petInstanceId"] = info.serverId, ["star"] = currentSelectStar, ["all"] = 0 },
                    C2SMessageType.ActiveWait));
        }
        else
        {
            PetLook.ShowWay(cost[0, 0]);
            OnCloseClick();
        }
    }

    private void ShowTotals(bool isShown)
    {
        uIPetAllAtribue.Object.Active = isShown;
        if (!isShown || info == null)
            return;
        (GUISingleLabel, GUISingleLabel)[] lines =
        [
            (allAtribueHpAttributeName, allAtribueHpAttributeLabel),
            (allAtribueWuGongAttributeName, allAtribueWuGongAttributeLabel),
            (allAtribueFaGongAttributeName, allAtribueFaGongAttributeLabel),
            (allAtribueWuFangAttributeName, allAtribueWuFangAttributeLabel),
            (allAtribueMoFangAttributeName, allAtribueMoFangAttributeLabel),
        ];
        // One place serves the lines, attributesName and Attributes, so a line that is moved would
        // show another attribute's name and value.
        foreach (var (place, (name, value)) in lines.Index())
            (name.text, value.text) = (attributesName[place], $"+{info.Attributes[place].Trained}");
    }

    /// <summary>Light on what has changed.</summary>
    private void Play(string effect, Widget at)
    {
        if (EffectPool.Instance.Spawn("Effect/Prefabs/UI/" + effect) is not { } light)
            return;
        light.SetParent(at.Object, Keep.Nothing);
        light.SetLayerOfTree(UiRoot.Layer);
        // Lights come from a pool, so one used before may already carry the modifier; its target
        // has to be set for each use.
        light.GetOrAddComponent<RenderQueueModifier>().m_target = at;
        EffectPool.Instance.Despawn(light, 2, true);
    }
}

/// <summary>One star more, and a new skill.</summary>
public sealed class UIPetUpStariPromote : GUIBase
{
    public GUISingleSprite maskBg, leftIcon, leftFram, rightIcon, rightFram, skillIcon, skillFram;
    public GUISingleLabel leftName, rightName, skillName, skillDes, starDes, trainDes, unlockFont;
    public GUISingleSpriteGroup leftStar, rightStar;

    public string severId = "";
    public PetInfo? info;

    public override UIPanelID GetUIKey() => UIPanelID.UIPetUpStariPromote;

    protected override void Init()
    {
        unlockFont.text = PetLook.Words("CW_SX_030");
        maskBg.onClick = () => Control.HideGUI(GetUIKey());
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        severId = uiParams?.ElementAtOrDefault(0)?.ToString() ?? severId;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (severId.Length == 0)
            return;
        info = PetModel.Instance.Find(severId);
        // A pet that can't be found, or one without a table row, closes the panel, as nothing
        // below works without both.
        if (info is not { Node: { } row } pet)
        {
            Control.HideGUI(GetUIKey());
            return;
        }

        // Both sides show the same pet and name; the star groups further down make the difference.
        foreach (var (icon, frame, name) in ((GUISingleSprite, GUISingleSprite, GUISingleLabel)[])[(leftIcon, leftFram, leftName),
            (rightIcon, rightFram, rightName)])
        {
            PetLook.ShowPet(icon, frame, row);
            name.text = Label.Escape(pet.Name);
        }

        // The left side shows one star fewer, but at least one: a pet with 4 stars gives 3 and 4,
        // a pet with 1 gives 1 and 1.
        leftStar.IsShow(Math.Max(pet.star - 1, 1));
        rightStar.IsShow(pet.star);
        // The first skill belongs to star 2, so star 3 picks index 1. At star 1 the index is -1,
        // which yields null and leaves the skill part as it was.
        if (pet.passivitySkills.ElementAtOrDefault(pet.star - 2) is { } skill)
        {
            PetLook.ShowSkill(skillIcon, skillFram, skill);
            skillName.text = PetLook.Goods.JointEquipNameColour(skill.Node.name, (GradeType)skill.Node.grade);
            skillDes.text = skill.Node.describe ?? "";
        }

        starDes.text = pet.star + PetLook.Words("CW_SX_021");
        var text = new StringEnricher();
        // Whatever name the text asks for, it gets the number of trainings that the star just
        // reached takes, or nothing if the row is missing.
        text.RegisterStringGetter(_ => $"{Tables.Row<PetUpstarNode>(pet.petId + pet.star)?.fosterTimes}");
        trainDes.text = text.EnrichString(PetLook.Words("CW_SX_022"));
        PetLook.Say("star-up");
    }
}

/// <summary>Starts all trainings over. No way leads here, and nothing is asked of the server.</summary>
public sealed class PetRebirth : GUIBase
{
    public GUISingleButton rebirthAllBtn;

    public override UIPanelID GetUIKey() => UIPanelID.PetRebirth;

    protected override void Init() => rebirthAllBtn.onClick = static () => { };
}
