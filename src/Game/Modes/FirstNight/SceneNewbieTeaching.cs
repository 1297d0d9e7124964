/*
 * Runs a guided first night in which the player begins alone and two more heroes join later.
 * InitScene fences off a lift and waits for the player's hero to enter it; Ride then carries both
 * up, walks the hero off and places a trigger at the meeting point. Entering that trigger calls
 * OpenAssistHeros, which brings in the others and changes the fight type from Single to Three.
 * Wave 2 gets an aiming lesson of its own, while other waves and keys fall through to the base
 * class.
 */
using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The first night again, for three: after the same lessons, and one about aiming, a lift goes up to where two others wait and the player
/// learns to change between them. No screen leads here.
/// </summary>
public sealed partial class SceneNewbieTeaching : SceneNewbieGuide
{
    private const int Rowan = 201001000, Second = 201000100, Third = 201002000;
    private const int AimWave = 2, Aim = 20, AimRow = 83;
    private const int TopTalk = 49, BossTalk = 43;
    private const float Top = 5.1f, Pause = 0.1f, StepSeconds = 0.6f, CameraAway = 2, Steadying = 3;

    /// <summary>Where the others wait, and where one comes upon them.</summary>
    private static readonly Vector3[] Waiting = [new(9.67f, 5.13f, 8.352f), new(8.777f, 5.13f, 9.68f)];
    private static readonly Vector3 MeetingPoint = new(9.09f, 6.113f, 8.82f), MeetingSize = new(0.5f, 2, 3);

    public static new SceneNewbieTeaching? instance;

    private SceneObject? lift;
    private bool isRiding;

    protected override bool HasSleepers => false;

    protected override int CrowdWave => 3;

    protected override int TrickWave => 4;

    protected override int OpeningTalk => 46;

    protected override int[] LineUp => [Rowan, Second, Third, .. Callable];

    public override void InitScene()
    {
        instance = this;
        Global.heroFightType = DungeonHeroFightType.Single; // until the others join
        base.InitScene();
        ShowOthers(false);
        lift = Object.Find("SD_shengjiangtai");
        if (lift != null)
        {
            // The obstacle is a child of the lift and so rises with it. It stands on the local Z
            // side, where Ride walks the hero off, so Ride has to destroy it first.
            var edge = new SceneObject("Edge", lift) { LocalPosition = new Vector3(0, 0, 1.2f) }.AddComponent<NavigationObstacle>();
            edge.Size = new Vector3(6, 2, 0.3f); // nobody gets up there on foot
            lift.AddComponent<ColliderDetect>().onTriggerEnterEvent = EnterLift;
        }
    }

    /// <summary>
    /// Lessons not listed count up from 86: FirstCall gives 86, FirstCall + 1 gives 87.
    /// </summary>
    protected override int GuideOf(int lesson) => lesson switch
    {
        Move => 80, Light => 81, Strike => 82, Aim => AimRow, GreatSkill => 84, _ => 86 + lesson - FirstCall,
    };

    protected override void TeachWave()
    {
        if (indexSpawn == AimWave)
            Hint(Aim, TOUCH_KEY.Skill1);
        else
            base.TeachWave();
    }

    protected override void Used(TOUCH_KEY key)
    {
        // Skill1 ends the aiming lesson here and does not reach the base; during another lesson it
        // does.
        if (guideIndex == Aim && key == TOUCH_KEY.Skill1)
            Hint(null);
        else
            base.Used(key);
    }

    /// <summary>First he introduces himself.</summary>
    protected override void Greet(CharacterState boss) => boss.OnEnterOver += _ =>
    {
        // The boss stands idle from the end of his entrance until the talk's callback runs. One
        // without a Boss_AI still talks.
        var mind = boss.GetComponent<Boss_AI>();
        if (mind != null)
            mind.Enabled = false;
        Talk(BossTalk, () =>
        {
            if (mind != null)
                mind.Enabled = true;
        });
    };

    /// <summary>Then a new player chooses a hero.</summary>
    protected override void Leave()
    {
        isDungeonsEnd = isWin = true;
        (Global.isFightGuide, Global.isFB, GameLibrary.dungeonId) = (false, false, 0);
        playerData.GetInstance().herodataList.Clear();
        ChooseAgain();
    }

    protected override void OnDestroyed()
    {
        // A newer scene may already have taken the field, so only the current holder clears it.
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    private void ShowOthers(bool isShown)
    {
        foreach (var hero in mCurHero.Skip(1))
        {
            if (IconOf(hero).Alive() is { } icon)
                icon.Object.Active = isShown;
        }
    }

    private void EnterLift(SceneObject who)
    {
        // The flag is not reset, so a scene has one ride. Other objects and a dead hero do not
        // start it.
        if (isRiding || player is not { isDie: false } hero || who != hero.Object)
            return;
        isRiding = true;
        StartRoutine(Ride(hero));
    }

    private IEnumerator Ride(CharacterState hero)
    {
        var controls = FightTouch._instance.Alive();
        var camera = ThirdCamera.instance.Alive();
        // The call with false after the walk undoes this, as the later subtraction undoes the
        // camera distance. An added early exit must undo both.
        if (controls != null)
            controls.ChangeAllCDTo(true, true);
        yield return Wait.Seconds(Pause);
        if (camera != null)
            camera._distanceToPlayer += CameraAway;
        for (; lift!.Position.Y < Top; lift.Position += new Vector3(0, Time.Delta, 0))
        {
            // Height is left out, so only sideways drift is corrected. With an offset of 1 and a
            // step of 0.02, the hero moves 0.06 towards the middle.
            var aside = (lift.Position - hero.Object.Position) with { Y = 0 };
            Hold(hero, new Vector3(0, Time.Delta, 0) + aside * (Steadying * Time.Delta));
            yield return Wait.FixedStep;
        }

        if (lift.Find("Edge").Alive() is { } edge)
            edge.Destroy();
        // 2 / 0.6 is about 3.33 units a second, which over 0.6 seconds makes a walk of about 2
        // units.
        var ahead = lift.ToWorldDirection(Vector3.UnitZ) * (2 / StepSeconds);
        for (var left = StepSeconds; left > 0; left -= Time.Delta)
        {
            Hold(hero, ahead * Time.Delta);
            yield return Wait.FixedStep;
        }

        hero.pm!.canMove = true;
        if (controls != null)
            controls.ChangeAllCDTo(false, true);
        if (camera != null)
            camera._distanceToPlayer -= CameraAway;
        var meeting = new SceneObject("Meeting", Object) { LocalPosition = MeetingPoint, LocalAngles = new Vector3(0, -45, 0) }.AddComponent<ColliderDetect>();
        meeting.AddBoxCollider(true, Vector3.Zero, MeetingSize);
        meeting.onTriggerEnterEvent = who =>
        {
            if (who.Tag != "Player")
                return;
            meeting.Object.Destroy();
            OpenAssistHeros();
        };
    }

    private static void Hold(CharacterState hero, Vector3 step)
    {
        // The position is written directly, so navigation and the player's own movement are off in
        // each step; either could pull the hero away.
        hero.pm!.nav.Enabled = hero.pm.canMove = false;
        hero.Object.Position += step;
    }

    private void OpenAssistHeros()
    {
        heroFightType = DungeonHeroFightType.Three;
        // Hero 1 takes Waiting[0] and hero 2 takes Waiting[1], so mCurHero may hold at most three.
        for (var i = 1; i < mCurHero.Count; i++)
            Join(mCurHero[i], Waiting[i - 1]);
        ShowOthers(true);
        Talk(TopTalk, static () => { });
    }
}
