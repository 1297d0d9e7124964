/*
 * Runs the window where a pet's stars are trained: it shows the pet, sends requests to the server
 * and redraws when an answer comes. Saving and raising a star only send a request through Ask;
 * what follows on screen happens in ReceiveData. Choose ties the shown star to its table row in
 * node, so it has to run before anything that reads the row. An unkept result lives in
 * PetModel.TrainScore, and leaving the star or the window while one is open first asks through
 * Confirm. The static methods turn a star's gains into a grade, and the grade into text, colour
 * and sprite name.
 */
using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The five attributes that trainings raise, with all that they have brought so far.</summary>
public sealed class UIPetAllAtribue : GUIComponentBase;

/// <summary>Training: star by star, one attribute at a time, and only what is kept counts.</summary>
public sealed partial class UIPetUpStartCtrl : GUIBase
{
    private const int Attributes = 5;
    private const float CloseSeconds = 0.2f;

    public GUISingleLabel title, leftTitleTipLabel, rightTitleTipLabel, pressTipLabel, defaultDes, starDes, petName, petLv,
        petRare;
    public GUISingleLabel rightNameLabel, rightAttributeLabel, trainAllScore, trainScore;
    public GUISingleLabel leftHpAttributeName, leftWuGongAttributeName, leftFaGongAttributeName, leftWuFangAttributeName,
        leftMoFangAttributeName;
    public GUISingleLabel leftHpAttributeLabel, leftWuGongAttributeLabel, leftFaGongAttributeLabel, leftWuFangAttributeLabel,
        leftMoFangAttributeLabel;
    public UIPetAllAtribue uIPetAllAtribue;
    public GUISingleLabel allAtribueHpAttributeName, allAtribueWuGongAttributeName, allAtribueFaGongAttributeName,
        allAtribueWuFangAttributeName,
        allAtribueMoFangAttributeName;
    public GUISingleLabel allAtribueHpAttributeLabel, allAtribueWuGongAttributeLabel, allAtribueFaGongAttributeLabel,
        allAtribueWuFangAttributeLabel, allAtribueMoFangAttributeLabel;
    public GUISingleSprite consume, rebirthConsume, trainGrad, retainDes, rightAttribete, trainScoreInfo, costPlus, petIcon,
        petFram, effectMask;
    public GUISingleButton trainBtn, retainBtn, giveUpBtn, rebirthBtn, upStarBtn, closeBtn;
    public GUISingleSlider pressSlider, trainScoreSlider;
    public GUISingleSpriteGroup star, starLock, starCheckBg;
    public GUISingleCheckBoxGroup checkBoxs;

    public PetInfo? info;

    /// <summary>The star whose training is shown; the box of star 1 has the index 0.</summary>
    public int currentSelectStar = 1;
    /// <summary>
    /// currentIndex is the box clicked last and mIndex the box last accepted. They part while the
    /// player is asked about an open result, and mIndex is what a refusal goes back to.
    /// </summary>
    public int mIndex, currentIndex;
    public PetUpstarNode? node;
    public Dictionary<int, PetTrainDetailInfo>? TrainDic;
    public PetTrainDetailInfo? trainInfo;
    public PetAwkenNode? petAwkenNode;
    public int[] arrayAttributes = new int[Attributes];
    public string[] attributesName = ["", "", "", "", ""];

    /// <summary>What one training costs.</summary>
    public ItemData? da;

    private SceneObject ready;
    private Routine? filling;

    private static PetModel Model => PetModel.Instance;

    /// <summary>A result that the player would miss waits to be kept.</summary>
    private static bool IsResultOpen => Model.TrainScore is not (TrainScoreType.None or TrainScoreType.Cultures);

    protected override uint[] HearsOf =>
    [
        MessageID.pets_star_info_ret, MessageID.pets_train_up_ret, MessageID.pets_train_save_ret, MessageID.pets_train_reborn_ret,
        MessageID.pets_train_upstar_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UIPetUpStar;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        switch (messageID)
        {
            case MessageID.pets_star_info_ret:
                Show();
                break;
            case MessageID.pets_train_up_ret:
                ShowTrainResult();
                break;
            case MessageID.pets_train_save_ret:
                // Cleared before the redraw, so that IsResultOpen is false again and neither
                // closing nor changing the star asks about a result that is already kept.
                Model.TrainScoreInt = (int)TrainScoreType.None;
                Play("peiyangjiacheng_ef", leftHpAttributeLabel.Label!);
                PetLook.Say("count");
                InitUI();
                InitChexBoxData();
                break;
            case MessageID.pets_train_reborn_ret:
                pressSlider.value = 0;
                RebirthConsume();
                InitUI();
                InitChexBoxData();
                break;
            case MessageID.pets_train_upstar_ret:
                Close();
                Control.ShowGUI(UIPanelID.UIPetUpStariPromote, [info?.serverId]);
                break;
        }
    }

    /// <summary>How good all trainings of a star were together, and the share of the best in percent.</summary>
    public static TrainScoreType CalculatePetGrade(ref float score, PetUpstarNode? node, PetTrainDetailInfo? trainInfo)
    {
        // Without a row or a record there is no grade, and with fewer trainings than fosterTimes
        // the star still counts as in training. Both returns leave score as the caller passed it.
        if (node?.fosterAttr == null || trainInfo == null)
            return TrainScoreType.None;
        if (trainInfo.TrainNum < node.fosterTimes)
            return TrainScoreType.Cultures;
        // Each gain is measured against the third number of its range times the number of
        // trainings, divided as float so that the fraction isn't cut to 0. With a gain of 30, a
        // most of 10 and 5 trainings the share is 30 / 50 = 0.6, which adds 60 to the score. A
        // range with fewer than three numbers, or with a third of 0 or less, adds nothing.
        var share = 0f;
        foreach (var (gain, range) in trainInfo.Gains.Zip(node.fosterAttr))
            share += range is [_, _, > 0 and var most, ..] ? gain / (float)(most * node.fosterTimes) : 0;
        var reached = score = 100 * share;
        // The grade is the place of the first limit above the score, plus 1, or -1 when no limit
        // is above it. The score is cut to a whole number first: with limits 40, 70 and 90 a score
        // of 69.9 counts as 69 and gives 2, while 70 gives 3.
        return (TrainScoreType)(Array.FindIndex(node.fosterDegree ?? [], limit => limit > (int)reached) is >= 0 and var grade
            ? grade + 1 : -1);
    }

    public static string GetTrainScoreDes(TrainScoreType grade) => grade switch
    {
        TrainScoreType.Cultures => GetColor(grade) + PetLook.Words("CW_PJ_005"),
        TrainScoreType.Common => GetColor(grade) + PetLook.Words("CW_PJ_001"),
        TrainScoreType.Well => GetColor(grade) + PetLook.Words("CW_PJ_002"),
        TrainScoreType.Rare => GetColor(grade) + PetLook.Words("CW_PJ_003"),
        TrainScoreType.Perfect => GetColor(grade) + PetLook.Words("CW_PJ_004"),
        _ => "",
    };

    public static string GetColor(TrainScoreType grade) => grade switch
    {
        TrainScoreType.Cultures => "[FFFFFFFF]",
        TrainScoreType.Common => "[2dd740]",
        TrainScoreType.Well => "[5eaeff]",
        TrainScoreType.Rare => "[C89BFF]",
        TrainScoreType.Perfect => "[ffc937]",
        _ => "",
    };

    public static string GetChexSpriteName(TrainScoreType grade) => grade switch
    {
        TrainScoreType.Common => "lv",
        TrainScoreType.Well => "lan",
        TrainScoreType.Rare => "zi",
        TrainScoreType.Perfect => "jin",
        _ => "",
    };

    /// <summary>Moves the bar, one whole bar a second.</summary>
    public IEnumerator PlayExpTween(float nowValue, float endValue)
    {
        // Adds the frame's time each round, so going from 0.25 to 0.75 takes half a second. A
        // start at or above the end skips the loop and jumps.
        for (; nowValue < endValue; nowValue += Time.Delta)
        {
            pressSlider.value = nowValue;
            yield return null;
        }

        // The loop stops without showing the end value, which is therefore set here.
        pressSlider.value = endValue;
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        ready = Object.Find("peiyangdutiao_ef")!;
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        info = uiParams?.ElementAtOrDefault(0) as PetInfo ?? info;
    }

    protected override void Init()
    {
        foreach (var (label, key) in ((GUISingleLabel, string)[])[(title, "CW_SX_001"), (leftTitleTipLabel, "CW_SX_002"),
            (defaultDes, "CW_SX_014")])
            label.text = PetLook.Words(key);
        foreach (var (button, key) in ((GUISingleButton, string)[])
            [(upStarBtn, "CW_SX_010"), (retainBtn, "CW_SX_017"), (trainBtn, "CW_SX_007"), (giveUpBtn, "CW_SX_016"),
                (rebirthBtn, "CW_SX_006")])
            button.text = PetLook.Words(key);
        (costPlus.text, retainDes.text) = (PetLook.Words("CW_SX_024"), PetLook.Words("CW_SX_015"));
        trainBtn.onClick = OnTrainClick;
        retainBtn.onClick = () => Ask(MessageID.pets_train_save_req);
        giveUpBtn.onClick = OnGiveUpClick;
        rebirthBtn.onClick = OnRebirthClick;
        upStarBtn.onClick = () => Ask(MessageID.pets_train_upstar_req);
        closeBtn.onClick = OnCloseClick;
        checkBoxs.onClick = OnStarClick;
        costPlus.onPress = (_, isDown) => ShowTotals(isDown);
        if (info != null)
            ShowPet(info);
    }

    /// <summary>
    /// The answer, pets_star_info_ret, is what calls Show. A pet without a server id sends nothing.
    /// </summary>
    protected override void OnLoadData()
    {
        if (info is { serverId.Length: > 0 })
            MessageController.Instance.Send(MessageID.pets_star_info_req, new JsonMap { ["petInstanceId"] = info.serverId },
                C2SMessageType.ActiveWait);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (info == null)
        {
            Close();
            return;
        }

        RebirthConsume();
        InitUI();
        InitChexBoxData();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        // The model outlives the window, so its array is set back to defaults here and doesn't
        // carry over to the next opening.
        Array.Clear(Model.trainArray);
    }

    private static void Confirm(string key, Action yes, Action? no = null)
    {
        // Guards against the second callback also running after the first. isYes is set before yes
        // is called, so no runs only when the player didn't agree.
        var isYes = false;
        HintBox.Instance.InitUI(PetLook.Words(key), () =>
        {
            isYes = true;
            yes();
        }, () =>
        {
            if (!isYes)
                no?.Invoke();
        }, "确认", "取消");
    }

    private void ShowPet(PetInfo pet)
    {
        petAwkenNode = Tables.Row<PetAwkenNode>(pet.Grade);
        // Choose comes first because the next line takes the attribute ids from the node that it
        // loads; otherwise they would belong to the star shown before.
        Choose(pet.star);
        arrayAttributes = [.. (node?.fosterAttr ?? []).Select(static range => range?.FirstOrDefault() ?? 0)];
        if (pet.Node is { } row)
        {
            PetLook.ShowPet(petIcon, petFram, row);
            petName.text = Label.Escape(pet.Name);
            petName.color = FerrowUtil.GetRGBAColorByGrade(row.grade, 0);
            (petLv.text, petRare.text) = (FerrowUtil.LevelText(pet.lv),
                FerrowUtil.Get16BitColorByGrade(row.grade) + TI18N.GetLang(row.rare_name));
        }

        star.IsShow("xing_an", "xing", pet.star);
        starLock.IsHide(pet.star);
        GUISingleLabel[] names = [leftHpAttributeName, leftWuGongAttributeName, leftFaGongAttributeName, leftWuFangAttributeName,
            leftMoFangAttributeName];
        foreach (var (place, attribute) in arrayAttributes.Take(Attributes).Index())
            names[place].text = attributesName[place] = HeroAttributeData.Instance.GetAttributeName(attribute);
        // Boxes count from 0 and stars from 1: a pet with star 3 has box 2 chosen. Both indexes
        // start there, so a refused switch goes back to this star.
        checkBoxs.setMaskState(pet.star - 1);
        mIndex = currentIndex = pet.star - 1;
    }

    private void Choose(int star)
    {
        currentSelectStar = star;
        // A row's key is the pet's id plus the star, so pet 1000 with star 2 reads row 1002.
        // Without a pet the node becomes null while the star is still set.
        node = info == null ? null : Tables.Row<PetUpstarNode>(info.petId + star);
    }

    private void Ask(uint message)
    {
        if (info != null)
            MessageController.Instance.Send(message,
                new JsonMap { ["petInstanceId"] = info.serverId, ["star"] = currentSelectStar },
                C2SMessageType.ActiveWait);
    }

    private void Close()
    {
        // Drops a waiting result. Then the tweens run backwards and the window is hidden once,
        // CloseSeconds later, because hiding it at once would cut them off.
        Model.TrainScoreInt = (int)TrainScoreType.None;
        foreach (var tween in Object.GetComponents<Tween>())
            tween.PlayReverse();
        Tick.AddCallback(() => Control.HideGUI(GetUIKey()), CloseSeconds, 1);
    }

    private void OnCloseClick()
    {
        if (IsResultOpen)
            Confirm("CW_SX_019", Close);
        else
            Close();
    }

    private void OnStarClick(int index, bool boo)
    {
        // Set before the question, since SwitchStar reads it when the player agrees; on a refusal
        // both it and the visible box go back to mIndex.
        currentIndex = index;
        if (IsResultOpen)
        {
            Confirm("CW_SX_019", SwitchStar, () =>
            {
                currentIndex = mIndex;
                checkBoxs.setMaskState(mIndex);
            });
            return;
        }

        SwitchStar();
    }

    private void SwitchStar()
    {
        Model.TrainScoreInt = (int)TrainScoreType.None;
        mIndex = currentIndex;
        // The box of the star already shown changes nothing more. Otherwise index 2 loads star 3
        // and the bar starts again from 0.
        if (currentIndex + 1 == currentSelectStar)
            return;
        Choose(currentIndex + 1);
        pressSlider.value = 0;
        InitUI();
    }
}
