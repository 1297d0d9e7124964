/*
 * Lists the heroes of a finished fight with the damage each did and their share of the whole.
 * SetUI stores the heroes and the kind of fight, and ShowHandler passes the heroes to the list.
 * Each HeroDamageItem then reads Damage through the panel's static instance. The numbers come
 * straight from the scene that is still loaded, so the panel needs that scene while its rows are
 * drawn.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Which fight the damage is of.</summary>
public enum PlayerDamagePanelType { WorldBoss, EndlessTrial }

/// <summary>Who did what in the fight that is over.</summary>
public sealed class UIDamageInfoPanel : GUIBase
{
    /// <summary>
    /// Set in Init, since the rows have no other way to the panel and its Damage.
    /// </summary>
    public static UIDamageInfoPanel? instance;

    public SceneObject backObj;
    public GUISingleMultList damegeMultList;

    private List<HeroData> herodata = [];

    public PlayerDamagePanelType damagePanelType { get; private set; }

    /// <summary>Each hero's damage, by their number; none when that fight's scene is gone.</summary>
    public IReadOnlyDictionary<long, float>? Damage => SceneBaseManager.instance.Alive() switch
    {
        GuestScene scene when damagePanelType == PlayerDamagePanelType.WorldBoss => scene.damageList,
        SceneEndlessTrial scene when damagePanelType == PlayerDamagePanelType.EndlessTrial => scene.heroDamageDict,
        _ => null,
    };

    public override UIPanelID GetUIKey() => UIPanelID.UIDamageInfoPanel;

    protected override void SetUI(object?[]? uiParams)
    {
        // Each parameter is taken only if it has the expected type; otherwise the earlier value
        // stays.
        if (uiParams is [List<HeroData> heroes, ..])
            herodata = heroes;
        if (uiParams is [_, PlayerDamagePanelType type, ..])
            damagePanelType = type;
        // The fields are filled before the base class goes on, which gets no parameters itself.
        base.SetUI([]);
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        Notices.Of(backObj).Click += _ => Control.HideGUI(GetUIKey());
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // The list gets its size first, one place per hero, and then its contents.
        damegeMultList.InSize(herodata.Count, 1);
        damegeMultList.Info([.. herodata]);
    }
}

/// <summary>A hero's share of the damage.</summary>
public sealed class HeroDamageItem : GUISingleItemList
{
    private const int Level = 100074;

    public override void Info(object? obj)
    {
        if (obj is not HeroData hero)
            return;
        // Signs count from 0, so a hero with 3 stars lights signs 0, 1 and 2.
        foreach (var (star, sign) in Object.Find("Grid")!.Children.Index())
            sign.Active = star < hero.star;
        GetComponent<Sprite>()!.SpriteName = ItemData.GetFrameByGradeType(hero.grade);
        // A level is written only for heroes the player has.
        LabelAt("LevelLab").Text = hero.isHas ? FerrowUtil.WithLevel(TI18N.GetLang(Level), hero.lvl) : "";
        LabelAt("Name").Text = hero.node?.name() ?? "";
        var icon = Object.Find<Sprite>("IconBtn");
        (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), hero.heroSkin?.iconName ?? "");
        // Without the scene the row keeps its picture and name, and the damage part is left alone.
        if (UIDamageInfoPanel.instance.Alive()?.Damage is not { } all)
            return;
        var (own, whole) = (all.GetValueOrDefault(hero.id), all.Values.Sum());
        // With no damage at all the share is 0, as 0 / 0 would give NaN. A hero with 300 of 900
        // gets 0.3333: the bar uses that value, the label the rounded 33%.
        var share = whole > 0 ? own / whole : 0;
        LabelAt("ProgressBar/Label").Text = FerrowUtil.Amount((long)own);
        LabelAt("ProgressBar/percentage").Text = (MathF.Round(share, 2) * 100).ToString("G7", CultureInfo.InvariantCulture) + "%";
        Object.Find<Slider>("ProgressBar").Value = share;
    }

    private Label LabelAt(string path) => Object.Find<Label>(path);
}
