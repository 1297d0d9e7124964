using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets the player choose which gear the lists show. What was chosen stays until the lists begin anew.</summary>
public sealed class UIReloadingSettingModel : Singleton<UIReloadingSettingModel>
{
    private const int Boxes = 7;

    /// <summary>The open box; none when it is closed.</summary>
    public SceneObject? objPanle;

    public SceneObject? backBtn;
    public GUISingleCheckBoxGroup? checkBoxs;
    public EquipScreenType[] selectArr = new EquipScreenType[Boxes];
    public EquipScreenTypeDelegate? mCall;

    /// <summary>Everything was chosen anew: the boxes are ticked by themselves.</summary>
    public bool isInit;

    /// <summary>Chooses everything.</summary>
    public void InitData()
    {
        isInit = true;
        for (var i = 0; i < Boxes; i++)
            selectArr[i] = (EquipScreenType)(i + 1);
    }

    /// <summary>Opens it. The caller gets the choice when the player closes it.</summary>
    public void InitUI(EquipScreenTypeDelegate? call)
    {
        if (Box.Open("Prefab/UIPanel/" + UIPanelID.UIReloadingSetting) is not { } box)
            return;
        (objPanle, mCall) = (box, call);
        backBtn = box.Find("MasKCloseBtn");
        if (backBtn != null)
            Notices.Of(backBtn).Click = BackBtnOnClick;
        checkBoxs = box.Find("CheckBoxs")?.GetComponent<GUISingleCheckBoxGroup>();
        if (checkBoxs == null)
            return;
        (checkBoxs.State, checkBoxs.Colorstate, checkBoxs.onClick) = (CheckBoxGroupState.Mult, CheckBoxGroupColor.None, CheckBoxsOnClick);
        for (var i = 0; !isInit && i < Boxes; i++)
        {
            if (selectArr[i] == EquipScreenType.None)
                checkBoxs.HideMask(i);
        }

        isInit = false;
    }

    public void CheckBoxsOnClick(int index, bool on) => selectArr[index] = on ? (EquipScreenType)(index + 1) : EquipScreenType.None;

    private void BackBtnOnClick(SceneObject _)
    {
        if (objPanle != null)
            Box.Close(objPanle);
        objPanle = null;
        mCall?.Invoke(selectArr);
    }
}
