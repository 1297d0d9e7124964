using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a pet's skill does, beside the skill that was pressed; and the way to exchange a learned one.</summary>
public sealed class PetSkillDes : GUIBase
{
    public GUISingleLabel skillDes, skillCd, skillName;
    public GUISingleButton changeSkill;
    public GUISingleSprite mask;

    public PetInfo? data;

    /// <summary>0 for the skill that the pet uses by itself, else the place among the learned ones.</summary>
    public int index;
    public long skillId;
    public Vector3 target;

    public override UIPanelID GetUIKey() => UIPanelID.PetSkillDes;

    /// <summary>Name, text and pause of a skill, whichever kind it is; false for an unknown one.</summary>
    internal static bool Describe(long skill, GUISingleLabel name, GUISingleLabel text, GUISingleLabel pause)
    {
        if (Tables.Row<PetSkillNode>(skill) is { } row)
        {
            (name.text, text.text) = (row.skill_name, row.des);
            pause.text = FerrowUtil.MoreStringFormat("CD:", row.cooling, TI18N.GetLang(100533));
            return true;
        }

        if (GameLibrary.Instance().ItemStateList.GetValueOrDefault(skill) is not { } item)
            return false;
        name.text = PetLook.Goods.JointNameColour(item.name, (GradeType)item.grade, 0);
        (text.text, pause.text) = (item.describe ?? "", PetLook.Words("CW_TH_009"));
        return true;
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        skillId = FerrowUtil.StringToInt($"{uiParams?.ElementAtOrDefault(0)}");
        target = uiParams?.ElementAtOrDefault(1) as Vector3? ?? target;
        index = uiParams?.ElementAtOrDefault(2) as int? ?? index;
        data = uiParams?.ElementAtOrDefault(3) as PetInfo ?? data;
    }

    protected override void Init()
    {
        changeSkill.text = PetLook.Words("CW_TH_001");
        mask.onClick = CloseOnClick;
        changeSkill.onClick = ChangeSkillOnClick;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (skillId == 0)
        {
            CloseOnClick();
            return;
        }

        Describe(skillId, skillName, skillDes, skillCd);
        changeSkill.Object.Active = Tables.Row<PetSkillNode>(skillId) == null;
        changeSkill.state = data != null && index < data.star ? ButtonState.Normal : ButtonState.Disabled;
    }

    private void ChangeSkillOnClick()
    {
        if (PetLook.Goods.GetItemListByItmeType(ItemType.PetSkill).Count == 0)
        {
            Control.Tip(PetLook.Words("CW_TH_004"));
            return;
        }

        if (data == null)
            return;
        Control.ShowGUI(UIPanelID.UIPetChangeSkill, [skillId, data]);
        CloseOnClick();
    }

    private void CloseOnClick() => Control.HideGUI(GetUIKey());
}
