using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The skill that the player has chosen for this camp: what its button does.
public sealed partial class SceneTowerDefence
{
    private const float Stun = 20;
    private const long Unhurt = 401006500, Dizzy = 401001400, Stronger = 401000100;

    /// <summary>As their cards lie.</summary>
    private static readonly TDNewSkillType[] HelpsInOrder = [TDNewSkillType.TowerImmunity, TDNewSkillType.MonstersDizziness, TDNewSkillType.HeroAttackUp];

    public TDNewSkillType newSkill;
    public TDNewSkillNode? newSkillNode;

    /// <summary>What one may choose from here: some places have helps of their own.</summary>
    public static IReadOnlyList<TDNewSkillNode> Offered =>
        RowsOf<TDNewSkillNode>(static row => row.level == GameLibrary.dungeonId) is { Count: > 0 } own ? own : RowsOf<TDNewSkillNode>(static row => row.level == 0);

    /// <summary>The button was pressed or let go; letting go uses it.</summary>
    public void NewSkillHandler(SkillBtnCD button, int id, bool isPressed, bool fromKeyboard, Vector2 pos)
    {
        if (isPressed || button.isCD || isDungeonsEnd || newSkillNode is not { } row)
            return;
        button.StartCd();
        switch (newSkill)
        {
            case TDNewSkillType.TowerImmunity:
                foreach (var unit in Defended.Where(static unit => !unit.isDie))
                {
                    unit.Hp(-(int)MathF.Floor(row.restoreHealth * unit.maxHp), HUDType.Cure, false, null, false);
                    Give(unit, Unhurt, 0, row.durationTime);
                }

                break;
            case TDNewSkillType.MonstersDizziness:
                Daze(row.durationTime);
                break;
            case TDNewSkillType.HeroAttackUp:
                StrengthenHeroes(row);
                break;
        }
    }

    /// <summary>Everybody who attacks sees stars.</summary>
    internal void Daze(float seconds)
    {
        foreach (var unit in monsterList.Where(static unit => unit.IsStanding()))
            Give(unit, Dizzy, Stun, seconds);
    }

    /// <summary>Their blows count more, by what such a bonus is worth here.</summary>
    internal void Strengthen(CharacterState hero, float seconds) =>
        Give(hero, Stronger, Formula.GetSingleAttribute(hero.CharData!, AttrType.attack) * newSkillNode!.physicalDamage, seconds);

    private static void Give(CharacterState unit, long buff, float value, float seconds) =>
        SkillBuffManager.GetInst().AddBuffs(value, buff, seconds, unit, null, null, 1, true);

    private void TakeSkill(TDNewSkillType skill, string iconName)
    {
        Screen.OnChooseSkillOver = null;
        newSkill = skill;
        newSkillNode = Offered.FirstOrDefault(row => row.newSkillType == skill);
        BringHelp();
        if (campers == null && FightTouch._instance.Alive()?.tdNewSkill.Alive() is { } button && newSkillNode is { } row)
        {
            button.Object.Active = true;
            button.IconSprite.SpriteName = iconName;
            button.SetCd(row.cdTime);
            button.onPressed = NewSkillHandler;
        }

        CallLater(StartFirstWave, FirstWaveDelay);
    }

    private void StartFirstWave() => StartWave(currentWaveId);

    /// <summary>Blows by their attack, as far as such a bonus goes; spells by what the hero was last hit with.</summary>
    private void StrengthenHeroes(TDNewSkillNode row)
    {
        foreach (var hero in mCurHero)
        {
            if (!hero.isDie)
                Strengthen(hero, row.durationTime);
            hero.tdHeroAddSkillDamage = (_, damage) => hero.addSkillDamage = row.spellDamage * damage;
        }

        CancelCalls(WeakenHeroes);
        CallLater(WeakenHeroes, row.durationTime);
    }

    private void WeakenHeroes()
    {
        foreach (var hero in mCurHero)
            (hero.tdHeroAddSkillDamage, hero.addSkillDamage) = (null, 0);
    }
}
