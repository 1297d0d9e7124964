using Harbour.Engine;

namespace Harbour.Game;

// What single heroes do differently.
public sealed partial class CharacterState
{
    /// <summary>Some heroes get a part of a wait back.</summary>
    public void ResetBtnCD(CharacterState cs)
    {
        if (SceneBaseManager.instance != null && !GameLibrary.CheckSceneArena() && cs == CharacterManager.playerCS)
            FightTouch._instance.Alive()?.ResetBtnCD();
    }

    /// <summary>Which cast in its present order a skill's place has.</summary>
    public int GetCastIndexBySite(int site) => NotYet.Built("CharacterState.GetCastIndexBySite", 0);

    private void AddHeroPassives()
    {
    }

    /// <summary>A hero whose hits are stronger once in a while.</summary>
    private static float StrengthOf(SkillNode skill, CharacterState? attacker) =>
        attacker.Alive() is { mCurMobalId: MobaObjectID.HeroLanpang, isStrengthenSkill: true } && skill.site == 2 ? 1.5f : 1;

    /// <summary>Skills that help and still show a hit.</summary>
    private static bool ShowsHelp(SkillNode skill, CharacterState? attacker) => attacker != null && (attacker.mCurMobalId, skill.site)
        is (MobaObjectID.HeroShengqi or MobaObjectID.HeroMori, 4) or (MobaObjectID.HeroBaihu or MobaObjectID.HeroShenling, 2);

    /// <summary>The next skill is stronger.</summary>
    public bool isStrengthenSkill;

    /// <summary>The next strike of one hero's third skill is worth what he has gathered.</summary>
    public bool isHitPassive;
    public float mPassiveValue;

    private static float AttackExtraHurt(SkillNode skill, CharacterState attacker, CharacterData worth) => 0;

    private void CheckSkillInterrupt(List<SkillBuff> added)
    {
    }

    private void CheckHeroSelfBuff()
    {
    }

    private bool CheckXukongSkill3State() => false;

    private bool CheckShiwangqishiS3State() => false;
}
