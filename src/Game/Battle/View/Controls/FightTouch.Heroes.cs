using Harbour.Engine;

namespace Harbour.Game;

// Which skill and which hero lies on which button, and what another hero finds there.
public sealed partial class FightTouch
{
    internal const int Skills = 4;
    private const int FirstSummon = 5, Summons = 3;
    private const float SummonSeconds = 30, LessonSeconds = 1, ShownSummonSeconds = 15;

    /// <summary>More than one hero set off.</summary>
    private static bool IsTeam => Global.Heros((int)SceneType.NONE).Count(static hero => hero is { id: > 0 }) > 1;

    private static bool IsField => SceneManage.Instance.SceneID is EnumSceneID.LGhuangyuan or EnumSceneID.Shiguangsenlin_YW;

    /// <summary>The button that shows the skill of a place.</summary>
    public SkillBtnCD? GetSkillBtn(int site) => Array.Find(skillBtns, button => button.Alive()?.skillNode?.site == site);

    public SkillBtnCD? GetSkillBtnBySkillId(long sid) => Array.Find(skillBtns, button => button.Alive()?.skillNode?.skill_id == sid);

    public SkillBtnCD? GetSummonBtn(int index) => Array.Find(skillBtns, button => button.Alive()?.index == index);

    /// <summary>The stick that aims the skill of a place.</summary>
    public SkillJoystick? GetSkillJoystick(int index) => StickOf(GetSkillBtn(index));

    /// <summary>The key that stands for a button: 0 is the attack.</summary>
    public static TOUCH_KEY GetSkillStatusByIndex(int index) => index is >= 0 and < FirstSummon + Summons ? (TOUCH_KEY)(2 << index) : TOUCH_KEY.Idle;

    /// <summary>From a call's button to the line-up.</summary>
    public static int GetSummonIndex() => BattleKind.Running.CallsTeam ? 2 : 4;

    /// <summary>Puts a hero's skill onto a button.</summary>
    /// <param name="isInit">Empties the mask.</param>
    /// <param name="setCd">Seconds that the hero still has to wait.</param>
    /// <param name="isReset">Changes the picture too.</param>
    public void InitSkillBtnState(SkillBtnCD? skillBtn, int index, int heroIndex, bool isInit, float setCd, bool isReset)
    {
        var hero = IsField ? GetMainPlayerHeroData(GameLibrary.mainPlayer) : GetHeroDataBySeat(heroIndex);
        if (skillBtn == null || hero is null || GetSkillNodeBySeat(index, hero) is not { } skill)
            return;
        (skillBtn.index, skillBtn.skillNode) = (skill.site, skill);
        skillBtn.SetCd(skill.cooling * Quickened * (1 - Formula.GetSingleAttribute(hero, AttrType.reduce_cd)));
        if (isInit)
            skillBtn.InitSkillBtn();
        skillBtn.ChangeSkillSetCd(setCd);
        if (isReset)
            ShowIcon(skillBtn, skill.skill_atlas, skill.skill_icon);
        skillBtn.onPressed = OnClickSkillBtn;
        skillBtn.OnDraging = OnDragSkillBtn;
        if (StickOf(skillBtn) is { } stick)
            (stick.SkillBtn, stick.SkillNode) = (skillBtn, skill);
    }

    /// <summary>Puts a hero of the line-up onto a button that calls them.</summary>
    public void InitSummonBtnState(SkillBtnCD? summonBtn, int index)
    {
        if (summonBtn == null)
            return;
        summonBtn.index = index;
        if (HeroToCall(index) is not { id: > 0 } hero)
        {
            summonBtn.IconSprite.SpriteName = "";
            summonBtn.SetCanUseEffectState(false);
            return;
        }

        summonBtn.SetCd(Global.isFightGuide ? LessonSeconds : SummonSeconds);
        summonBtn.onPressed = OnSummon;
        ShowIcon(summonBtn, "UIHeroHead", hero.heroSkin?.iconName);
        if (summonBtn.summonSkillIndexSprite != null)
            summonBtn.summonSkillIndexSprite.SpriteName = $"bz_no{hero.summonHeroSkillIndex}";
        summonBtn.SetCanUseEffectState(true);
    }

    /// <summary>Lessons show a copy of a call's button above everything.</summary>
    public void CopySummonBtn(SkillBtnCD summonBtn, TOUCH_KEY key)
    {
        if (SummonOf(key) is > 0 and var index)
            InitSummonBtnState(summonBtn, index);
    }

    /// <summary>Seconds left on healing and skills, for the hero who leaves. The buttons are free then.</summary>
    public float[] GetPlayerSkillCd() => [.. new[] { skillRestore, skill1, skill2, skill3, skill4 }.Select(static b => b.Alive()?.GetCurSkillCD() ?? 0)];

    /// <summary>Shows another hero's skills, with the seconds that they still have to wait, and what keeps this hero from using them.</summary>
    public void ChangeSkill(CharacterState? mCs, int heroIndex, float[]? skillCd)
    {
        if (mCs == null)
            return;
        (_heroIndex, againUntil) = (heroIndex, 0);

        // What was pressed for the one who leaves isn't cast by the next.
        TouchHandler.GetInstance().Release(TOUCH_KEY.Skill1 | TOUCH_KEY.Skill2 | TOUCH_KEY.Skill3 | TOUCH_KEY.Skill4);
        ShowWeapon(heroIndex);
        for (var i = 1; i <= Skills; i++)
            InitSkillBtnState(skillBtns[i - 1], i, heroIndex, true, skillCd?.ElementAtOrDefault(i) ?? 0, true);
        mCs.pm.Alive()?.ShowLocks();
        if (skillRestore == null)
            return;
        skillRestore.InitSkillBtn();
        skillRestore.ChangeSkillSetCd(skillCd?.FirstOrDefault() ?? 0);
    }

    /// <summary>The player's own hero of that id.</summary>
    public static HeroData? GetMainPlayerHeroData(long heroID) => playerData.GetInstance().GetHeroDataByID(heroID);

    /// <summary>Who stands at a place of the line-up; where nobody does, the next.</summary>
    public static HeroData? GetHeroDataBySeat(int heroIndex) =>
        Global.Heros((int)SceneType.NONE).Skip(heroIndex).FirstOrDefault(static hero => hero is { id: > 0 })
        ?? Global.playHeroList.ElementAtOrDefault(heroIndex);

    /// <summary>A row of the hero who is being played: blows first, the four skills last.</summary>
    public static SkillNode? GetSkillNodeByIndex(int skillIndex) =>
        SkillsOf(PlayedHero) is { } ids && (uint)skillIndex < (uint)ids.Count ? GameLibrary.skillNodeList?.GetValueOrDefault(ids[skillIndex]) : null;

    private static HeroData? PlayedHero => CharacterManager.playerCS.Alive()?.CharData as HeroData;

    private static List<long>? SkillsOf(HeroData? hero) => hero?.node?.skillId?.value;

    /// <summary>Seats count from the other end than buttons.</summary>
    private static SkillNode? GetSkillNodeBySeat(int skillIndex, HeroData hero)
    {
        foreach (var id in SkillsOf(hero) ?? [])
        {
            if (GameLibrary.skillNodeList?.GetValueOrDefault(id) is { } skill && skill.seat == Skills + 1 - skillIndex)
                return skill;
        }

        return null;
    }

    private static HeroData? HeroToCall(int index) => Global.Heros((int)SceneType.NONE).ElementAtOrDefault(index - GetSummonIndex());

    private static int SummonOf(TOUCH_KEY key) => key switch
    {
        TOUCH_KEY.Summon1 => FirstSummon,
        TOUCH_KEY.Summon2 => FirstSummon + 1,
        TOUCH_KEY.Summon3 => FirstSummon + 2,
        _ => 0,
    };

    /// <summary>The attack button shows what the hero strikes with.</summary>
    private void ShowWeapon(int heroIndex)
    {
        var hero = IsField ? GetMainPlayerHeroData(GameLibrary.mainPlayer) : GetHeroDataBySeat(heroIndex);
        if (SkillsOf(hero) is not [var first, ..] || GameLibrary.skillNodeList?.GetValueOrDefault(first) is not { } blow
            || attack.Alive()?.Object.Find("Sprite")?.GetComponent<Sprite>() is not { } picture)
            return;
        picture.Atlas = ResourceManager.Instance.GetUIAtlas(blow.skill_atlas);
        picture.SpriteName = blow.skill_icon ?? "";
    }

    private static void ShowIcon(SkillBtnCD button, string? atlas, string? icon)
    {
        button.IconSprite.Atlas = ResourceManager.Instance.GetUIAtlas(atlas);
        button.IconSprite.SpriteName = icon ?? "";
    }

    private SkillBtnCD? GetSummonSlot(int index) => skillBtns[index - 1];

    private SkillJoystick? StickOf(SkillBtnCD? button)
    {
        if (button == null)
            return null;
        return button == skill1 ? skillJoystick1 : button == skill2 ? skillJoystick2
            : button == skill3 ? skillJoystick3 : button == skill4 ? skillJoystick4 : null;
    }
}
