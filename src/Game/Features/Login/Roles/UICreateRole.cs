using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody new chooses one of three heroes to begin with, and sees what each can do.</summary>
public sealed class UICreateRole : GUIBase
{
    private const int ShownSkills = 4;
    private const string SkillLayout = "110019";

    /// <summary>In the order of the boxes.</summary>
    private static readonly long[] Heroes = [201001000, 201001500, 201001400];

    private static UICreateRole? instance;

    public GUISingleButton confirmBtn;
    public GUISingleButton backBtn;
    public GUISingleCheckBoxGroup heroBoxs;
    public GUISingleSprite professionSprite;

    private HeroData? selected;
    private HeroStands? stands;
    private int SwitchClickCount;

    public static UICreateRole? Instance => instance.Alive();

    /// <summary>Whom this account has chosen last; whoever quits during the first night finds them again.</summary>
    private static string Chosen => "FirstHero" + serverMgr.GetInstance().GetMobile();

    public override UIPanelID GetUIKey() => UIPanelID.UICreateRole;

    /// <summary>A name for somebody who has none, such as the players whom the game plays itself.</summary>
    public static string GetRandomName() => PlayerNames.Draw(withSign: !Mirroring.CoverUIByHorizontally);

    /// <summary>Shows a skill's name and what it does; its icon is marked.</summary>
    public void RefreshSkillDes(SkillData skill, SceneObject icon)
    {
        if (Text("SkillName") is { } name)
        {
            name.Text = skill.name;
            FerrowUtil.SetLabelConfig(name, SkillLayout);
        }

        if (Text("SkillDes") is { } description)
            description.Text = skill.des;
        if (Object.Find("IconEffct") is { } mark)
            mark.Position = icon.Position;
    }

    /// <summary>The chosen hero shows the skill with this number, and is heard doing it.</summary>
    public void ShowSkill(int number)
    {
        stands.Alive()?.Cast(number);
        if (selected?.heroSkin is { } skin)
            AudioController.Instance.PlayMusic(0, 3, $"{GameLibrary.Resource_Sound}{skin.path}/skill{number}", null, true);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
    }

    protected override void Init()
    {
        stands = Object.GetOrAddComponent<HeroStands>();
        stands.Fill(Array.ConvertAll(Heroes, static id => new HeroData(id).heroSkin));
        confirmBtn.onClick = OnConfirm;
        backBtn.onClick = OnBack;
        heroBoxs.onClick = OnChoice;
    }

    /// <summary>Who comes back from the first night finds the hero who has fought it.</summary>
    protected override void ShowHandler()
    {
        OnChoice(0, true);
        if (Array.IndexOf(Heroes, Global.isNightOver ? GameLibrary.mainPlayer : Settings.Get(Chosen, 0)) is > 0 and var played)
            heroBoxs.DefauleIndex = played;
    }

    /// <summary>Tells each choice, also of what is chosen already.</summary>
    private void OnChoice(int index, bool isChosen)
    {
        SwitchClickCount++;
        var id = Heroes[index];
        if (selected?.id == id)
            return;
        selected = new HeroData(id);
        SelectCard.selectCardId = id;
        if (stands.Alive()?.Choose(index) is { } hero && Object.Find("HeroTexture") is { } area)
            area.GetOrAddComponent<SpinWithMouse>().target = hero;
        ShowHero(selected);
        if (selected.heroSkin is { } skin)
            AudioController.Instance.PlayMusic(0, 3, GameLibrary.Resource_Sound + skin.path + "/dlg1", null, true);
    }

    private void ShowHero(HeroData hero)
    {
        if (hero.node is not { } row)
            return;
        if (Text("HeroInfo") is { } info)
            info.Text = TI18N.GetLang(row.info);
        professionSprite.spriteName = row.describe?.value.FirstOrDefault() switch
        {
            4 => "dl_fashi",
            3 => "dl_cike",
            _ => "dl_zhanshi",
        };

        if (Object.Find("ScrollView/MultList") is not { } list || list.GetComponent<GUISingleMultList>() is not { } icons)
            return;
        var skills = SkillsOf(row).ToArray();
        icons.InSize(skills.Length, ShownSkills);
        icons.Info(skills);
    }

    /// <summary>The skills behind the steps of the normal attack; the last one is what the hero is known for.</summary>
    internal static IEnumerable<SkillData> SkillsOf(PB_Datas.HeroPbData row)
    {
        var hero = new HeroData(row.ID, Math.Max(1, playerData.GetInstance().selfData.level)); // a newcomer's numbers would say nothing beside those of later fights
        hero.RefreshAttr();
        foreach (var id in (row.skillId?.value ?? []).Skip(row.attackDegree).Take(ShownSkills))
        {
            if (Tables.Row<SkillNode>(id) is { } skill)
            {
                yield return new SkillData
                {
                    skillId = id, name = skill.skill_name, atlas = skill.skill_atlas, icon = skill.skill_icon,
                    des = skill.GetPlainSkillDes(hero),
                };
            }
        }
    }

    private Label? Text(string path) => Object.Find(path)?.GetComponent<Label>();

    private void OnConfirm()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.CreateRole, ModuleInstructType.CutSelectRoleBtn, true,
            $"count: {SwitchClickCount}");
        if (selected is null)
            return;
        GameLibrary.player = GameLibrary.mainPlayer = selected.id;
        Settings.Set(Chosen, (int)selected.id);

        // The name is asked for at the end of the first night.
        if (SceneNewbieGuide.IsTold || Global.isNightOver)
        {
            Control.ShowGUI(UIPanelID.UICreateName);
            return;
        }

        Control.HideGUI(GetUIKey());
        SceneManage.Instance.ChangeScene(EnumSceneID.DaYing_KM1, 3, false, null, null);
    }

    private void OnBack()
    {
        Control.HideGUI(GetUIKey());
        Control.ShowGUI(UIPanelID.UISelectServer);
    }
}

/// <summary>A skill as the lists of skills show it.</summary>
public sealed class SkillData
{
    public string needLevel = "";
    public bool isLock = true;
    public int clickCount;
    public long skillId;
    public string name = "";
    public int level;
    public string atlas = "";
    public string icon = "";
    public uint goldCount;
    public string des = "";
}

/// <summary>One of the skills of a hero who can be chosen first.</summary>
public sealed class CreateRoleSkillItem : GUISingleItemList
{
    public GUISingleSprite icon;

    private SkillData? skill;

    public override void Info(object? obj)
    {
        skill = obj as SkillData;
        if (skill is null)
            return;
        if (Control.GetUIAtlas(skill.atlas) is { } atlas)
            icon.uiAtlas = atlas;
        icon.spriteName = skill.icon;
        if (index == 0)
            Describe();
    }

    protected override void InitItem() => icon.onClick = () =>
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.CreateRole, ModuleInstructType.CheckSkillBtn, true, $"skill: {skill?.skillId}");
        Describe();
        UICreateRole.Instance.Alive()?.ShowSkill(index + 1);
    };

    private void Describe()
    {
        if (skill is not null && UICreateRole.Instance is { } panel)
            panel.RefreshSkillDes(skill, icon.Object);
    }
}
