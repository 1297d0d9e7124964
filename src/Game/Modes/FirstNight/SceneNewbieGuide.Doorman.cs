using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The Doorman marks the ground, has something to say, and is the player's to beat. Somebody comes to help.
public partial class SceneNewbieGuide
{
    private const int BossTalk = 54, Helper = 201002000, HelperLevel = 40;

    /// <summary>What the blows of who comes to help count: the Doorman is the player's to beat.</summary>
    private const float HelpersForce = 0.07f;

    /// <summary>Before the Doorman a mark costs far more than all else, and whoever keeps off marks recovers this share of their health in a second.</summary>
    private const float MarksForce = 14, Recovers = 0.05f;

    private const float BossTalksAt = 0.85f;

    /// <summary>Whoever steers sees where everybody stands, before anything is red.</summary>
    private const float SeesPlace = 0.9f;

    private static readonly TOUCH_KEY[] GreatSkills = [TOUCH_KEY.Skill3, TOUCH_KEY.Skill4];

    private static readonly Vector3 DoorPos = new(3.751f, 4.704f, -7.629f);

    private void WelcomeBoss(SceneObject go, CharacterData data)
    {
        if (go.GetComponent<CharacterState>() is not { } boss)
            return;
        NoteBoss(go, data);
        hasArrived = true;
        Hint(null);
        Greet(boss);
        boss.Force = (1, MarksForce);
        boss.OnDead += _ =>
        {
            BuriedPointMgr.BuriedPointCall(ModuleType.Guide, ModuleInstructType.Guide_AchieveBoss, true);
            Time.Factor = SlowMotion;
            ThirdCamera.instance.Alive()?.WatchFall(boss);
            DisableComponents();
            ClearScreen();
            CallLater(ShowCreateNamePanel, 1);
        };
    }

    /// <summary>The Doorman lies there, whatever people talk about, and nobody goes in the midst of their last words.</summary>
    internal override bool Keeps(CharacterState calmed) => calmed == bossCs || Time.Seconds < speaksUntil && elite.Contains(calmed) || base.Keeps(calmed);

    /// <summary>Nobody falls tonight.</summary>
    private static void StayUp(CharacterState struck) => struck.currentHp = Math.Max(1, struck.maxHp / 10);

    /// <summary>The Doorman has come. Whoever steers hears him before the first blow.</summary>
    protected virtual void Greet(CharacterState boss)
    {
        if (CharacterManager.IsSteered)
            StartRoutine(SpeakOnceShown(boss));
        else
            boss.OnHit += Complain;
    }

    private System.Collections.IEnumerator SpeakOnceShown(CharacterState boss)
    {
        yield return null; // he is about to be shown
        yield return Wait.For(static () => !GameLibrary.isBossChuChang);
        if (boss != null && !boss.isDie)
            Speak(boss);
    }

    /// <summary>The Doorman has something to say, and then somebody comes to help.</summary>
    private void Speak(CharacterState boss)
    {
        var mind = boss.GetComponent<Boss_AI>();
        if (mind != null)
            mind.Enabled = false;
        Begin();

        void Begin()
        {
            if (IsDodging)
            {
                CallLater(Begin, UntilSafe);
                return;
            }

            Talk(BossTalk, () =>
            {
                if (CharacterManager.IsSteered)
                    CallLater(Begins, SeesPlace);
                else
                    Begins();
                foreach (var key in GreatSkills)
                    FightTouch._instance.Alive()?.ShowFightBtn(key)?.GetComponent<SkillBtnCD>().Alive()?.GetCurSkillCD(); // he may have cut one short
                BringHelper(boss);
            });
        }

        void Begins()
        {
            if (mind != null)
                mind.Enabled = true;
        }
    }

    /// <summary>On auto he has something to say once he is hurt.</summary>
    private void Complain(CharacterState boss)
    {
        if (boss.isDie || boss.currentHp > BossTalksAt * boss.maxHp)
            return;
        boss.OnHit -= Complain;
        Speak(boss);
    }

    private void BringHelper(CharacterState boss)
    {
        if (player is not { } hero)
            return;
        var data = new HeroData(Helper, HelperLevel, 1, 1, false) { groupIndex = hero.groupIndex, state = Modestatus.NpcPlayer };
        data.RefreshAttr();
        if (CreateBattleHero(data, hero.Object.Parent) is not { } helper)
            return;
        helper.heroId = data.id; // whoever has none hears no order, and stands idle
        helper.Object.Position = DoorPos;
        helper.Object.Position = BattleUtil.GetNearestNavPos(helper.Object, 1);
        (helper.Force, helper.DamagePercent) = ((HelpersForce, HelpersForce), 0);
        helper.OnDeadDmg += StayUp;
        helper.AddHpBar(false);
        helper.pm!.isAutoMode = true;
        CharacterManager.GetOrCreate().SetAssembleOrderState(helper.heroId, false); // free to fight
        var mind = helper.Object.GetOrAddComponent<Player_ManyPeopleAI>();
        mind.SetOtherPlayer(hero, null);
        (mind.targetCs, mind.Enabled) = (boss, true);
    }
}
