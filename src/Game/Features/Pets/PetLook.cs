using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the pages of pets and mounts show alike.</summary>
internal static class PetLook
{
    private const string Short = "[FF8F82]";

    public static GoodsDataOperation Goods => GoodsDataOperation.Instance;

    public static CPetSend Send => ClientSendDataMgr.GetSingle().GetPetSend();

    public static string Words(string key) => FerrowUtil.GetLanguageConfigValue(key);

    /// <summary>Tells where a thing can be found.</summary>
    public static void ShowWay(long item) => Control.ShowGUI(UIPanelID.UIGoodsGetWayPanel, [item]);

    public static void ShowIcon(GUISingleSprite icon, long item)
    {
        var thing = new ItemData(item);
        if (!GameLibrary.Instance().ItemStateList.ContainsKey(item))
            return;
        icon.uiAtlas = thing.UiAtlas;
        icon.spriteName = thing.IconName;
    }

    /// <summary>A learned skill with the frame of its grade.</summary>
    public static void ShowSkill(GUISingleSprite icon, GUISingleSprite frame, ItemData skill)
    {
        ShowIcon(icon, skill.Id);
        frame.spriteName = skill.GradIconName;
    }

    /// <summary>The skill that a pet uses by itself.</summary>
    public static void ShowSkill(GUISingleSprite icon, long skill)
    {
        var row = Tables.Row<PetSkillNode>(skill);
        if (row != null)
            icon.uiAtlas = ResourceManager.Instance.GetUIAtlas("Prop");
        icon.spriteName = row?.skill_icon ?? "";
    }

    public static void ShowPet(GUISingleSprite icon, GUISingleSprite frame, PetNode row)
    {
        icon.uiAtlas = ResourceManager.Instance.GetUIAtlas(row.icon_atlas);
        icon.spriteName = row.icon_name;
        frame.spriteName = ItemData.GetFrameByGradeType(row.grade);
    }

    /// <summary>How many the player has and needs; too few are red.</summary>
    public static string HaveAndNeed(long item, int need)
    {
        var have = Goods.GetItemCountById(item);
        return have < need ? $"{Short}{have}[-]/{need}" : $"{have}/{need}";
    }

    /// <summary>A name in its grade's colour. Players write some of them, so they carry no marks of their own.</summary>
    public static string ColouredName(string name, int grade) =>
        FerrowUtil.Get16BitColorByGrade(grade) + Label.Escape(name) + "[-]";

    /// <summary>Shows a pet or mount on the showcase, instead of whoever stood there for the same page.</summary>
    public static bool ShowOnStage(long model, PosType place, ModelDataType kind, SpinWithMouse? spin,
        Action<SceneObject?>? arrived = null)
    {
        if (HeroPosEmbattle.Make().Alive() is not { } stage)
            return false;
        stage.CreatModelFromModelNodeByIDAsync(null, model, place, kind, spin, arrived);
        return true;
    }

    /// <summary>A child of a grid to fill: one that was hidden, or a new one.</summary>
    public static SceneObject NextRow(Layout grid, SceneObject template) =>
        grid.Object.Children.FirstOrDefault(static row => !row.Active) ?? template.Copy(grid.Object);

    public static void Say(string sound) => AudioController.Instance.PlayUISound(sound, false, true);
}
