using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who is steered: the player goes on as another hero, and whoever waits off the field comes onto it.
public abstract partial class HeroTeamScene
{
    /// <summary>Where those who wait are.</summary>
    private static readonly Vector3 Bench = new(10000, 10000, 10000);

    /// <summary>The cooldowns with which heroes left the field.</summary>
    private readonly Dictionary<CharacterState, float[]> heroSkillCdDict = [];

    /// <summary>One at a time, a hero first ends their blow.</summary>
    public override bool CanChangeControllerPlayer(int index) =>
        heroFightType == DungeonHeroFightType.Three || Steered is not { isDie: false } hero || hero.pm?.CheckPlayerSkillState() != true;

    public override void ChangeControllerPlayer(int index, bool isControl)
    {
        if (index == mControPlayert || mCurHero.ElementAtOrDefault(index) is not { isDie: false } next || Steered is not { } old)
            return;
        if (isControl && !old.isDie && ChoiceEndsAuto)
            CharacterManager.GetOrCreate().SwitchAutoMode(false);
        var wasAuto = old.pm is { isAutoMode: true } && !old.isDie || GameLibrary.autoMode;
        var controls = FightTouch._instance;
        var left = controls == null ? [] : controls.GetPlayerSkillCd();
        float[]? ready;
        if (heroFightType == DungeonHeroFightType.Single)
        {
            heroSkillCdDict[old] = left;
            ready = heroSkillCdDict.GetValueOrDefault(next);
            Swap(old, next);
        }
        else
        {
            ready = next.GetComponent<ITeamMind>()?.GetSkillCd().ToArray();
            if (left.Length > 0 && old.GetComponent<BasePlayerAI>() is { aiSkillHandler: { } skills })
            {
                skills.SetSkills(old.GetSkills(), [.. left[1..]]);
                skills.SetRestore(left[0]);
            }
        }

        if (old.isDie && StoryRules.IsPlayed)
            next.SeeFirst(); // what has felled one of them doesn't meet the next as well
        TakeControl(index, ready);
        if (wasAuto)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
    }

    /// <summary>Who chooses a hero wants to play them.</summary>
    protected virtual bool ChoiceEndsAuto => true;

    /// <summary>The player steers the hero of this place from now on.</summary>
    /// <param name="ready">Seconds until their skills are ready.</param>
    private void TakeControl(int index, float[]? ready)
    {
        var next = mCurHero[index];
        mControPlayert = index;
        CharacterManager.GetOrCreate().ChangePlayer(next);
        if (ThirdCamera.instance.Alive() is { } camera)
            camera.Turn(next.Object);
        ShareRoles();
        if (FightTouch._instance.Alive() is { } controls)
            controls.ChangeSkill(next, SlotOf(next), ready);
    }

    protected void Steer(int index)
    {
        if (UIManyPeople.instance.Alive() is { } strip)
            strip.SetMainPlayer(index, true);
        else
            ChangeControllerPlayer(index, true);
    }

    private void Swap(CharacterState old, CharacterState next)
    {
        SkillBuffManager.GetInst().ClearBuffsDungeon(old);
        SkillBuffManager.GetInst().ClearBuffsDungeon(next);
        if (!AreTogether)
        {
            var (place, turn) = (old.Object.Position, old.Object.Angles);
            SendToBench(old);
            ComeFromBench(next, place, turn);
        }

        CheerOn(next);
        if (old.isDie)
            ForgiveBites();
        IconOf(next).Alive()?.ShowPromptText(false, "");
        if (old.isDie || IconOf(old) is not { } icon)
            return;
        icon.ShowPromptText(true, TI18N.GetLang(RestsText));
        icon.SwitchHeroCd();
    }

    /// <summary>A hero who has waited comes and fights along.</summary>
    protected void Join(CharacterState hero, Vector3 place)
    {
        AreTogether = true;
        ComeFromBench(hero, Near(place), Steered is { } leader ? leader.Object.Angles : default);
        hero.Invincible = false;
        MindOf(hero).Enabled = true;
        IconOf(hero).Alive()?.ShowPromptText(false, ""); // they don't wait any more
    }

    private static void ComeFromBench(CharacterState hero, Vector3 place, Vector3 turn)
    {
        (hero.Object.Position, hero.Object.Angles) = (place, turn);
        (hero.Enabled, hero.Invisible) = (true, false);
        hero.SetHpBarEnable(true);
        hero.pm!.nav.Enabled = true;
    }

    private static void SendToBench(CharacterState hero)
    {
        hero.pm!.nav.Enabled = false;
        hero.Object.Position = Bench;
        hero.SetHpBarEnable(false);
        (hero.Enabled, hero.Invisible) = (false, true);
        if (hero.GetComponent<BasePlayerAI>() is { } mind)
            mind.Enabled = false;
    }
}
