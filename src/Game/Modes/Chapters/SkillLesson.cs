using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The hero's skills and the two orders to friends are learnt one by one, each in a level whose row says which, and from which wave on. Once somebody is in reach its
/// button leaps up in its place, and its name stands where hints do until it was used. On auto it comes without a word, and so do orders.
/// </summary>
[PerAccount]
public sealed class SkillLesson : Component
{
    private const string Effects = "Effect/Prefabs/UI/";
    private const float InReach = 3.5f, ShootersReach = 7, LookPeriod = 0.3f, Longest = 10, ReadSeconds = 4;

    /// <summary>The first blows are for getting one's bearings. Later waves may be over soon.</summary>
    private const float Settled = 2, SettledLater = 0.6f;

    /// <summary>Whoever used it so shortly before a scene has seen nothing of it.</summary>
    private const float JustNow = 2.5f;

    /// <summary>What was learnt in a fight stays, also when the fight was lost.</summary>
    private static HashSet<int> learnt = [];

    private readonly Queue<(int What, int Wave)> lessons = [];
    private FightLine? words;
    private SceneObject? mark;
    private int taught, last;
    private SceneObject? lastButton;
    private float seen, usedAt;
    private bool isCutOff;

    /// <summary>Levels before the one that teaches it go without it, until that one is won. Who enters a level without an account knows all but what skills grow to.</summary>
    internal static bool IsTaught(int lesson) => !GameLibrary.isNetworkVersion ? lesson <= BattleKind.Gather : Global.isFightGuide || GameLibrary.dungeonId == 0 || learnt.Contains(lesson)
        || QvDataNodeTable<SceneNode>.GetSingleton().DataNodeList?.Values.FirstOrDefault(row => LessonsOf(row).Any(one => one.What == lesson)) is not { SceneId: var level }
        || GameLibrary.dungeonId > level || GameLibrary.LevelIsPass(level);

    /// <summary>A skill that the hero learns in the next level of the story, and whether it only grows there; null for none.</summary>
    internal static (SkillNode Skill, bool Grows)? Ahead(HeroData hero)
    {
        if (NextLevel.Row is not { } level)
            return null;
        var site = LessonsOf(level).Select(static one => one.What).FirstOrDefault(static what => what is not (BattleKind.Focus or BattleKind.Gather) && !learnt.Contains(what));
        var (grows, place) = (site > BattleKind.Gather, site > BattleKind.Gather ? site - BattleKind.Gather : site);
        return site > 0 && hero.attrNode?.skill_id?.Select(static id => AISkillHandler.GetNode(id)).FirstOrDefault(skill => skill?.site == place) is { } found ? (found, grows) : null;
    }

    /// <summary>Begins the lessons that belong to a level, as far as they are new.</summary>
    public static void Begin(SceneObject scene, int level)
    {
        if (Tables.Row<SceneNode>(level) is not { } row || LessonsOf(row).Where(static one => !IsTaught(one.What)).ToArray() is not { Length: > 0 } ahead)
            return;
        var lesson = scene.AddComponent<SkillLesson>();
        foreach (var one in ahead)
            lesson.lessons.Enqueue(one);
    }

    private static IEnumerable<(int What, int Wave)> LessonsOf(SceneNode row) => (row.teaches ?? []).Chunk(2).Select(static pair => (pair[0], pair[1]));

    protected override void OnStarted()
    {
        if (FightTouch._instance.Alive() is not { } controls)
            return;
        controls.OnTouchBtn += Used;
        CallEvery(Look, LookPeriod, LookPeriod);
    }

    protected override void OnDestroyed()
    {
        if (FightTouch._instance.Alive() is { } controls)
            controls.OnTouchBtn -= Used;
        End();
    }

    private static int SiteOf(int lesson) => lesson > BattleKind.Gather ? lesson - BattleKind.Gather : lesson;

    /// <summary>Whoever presses its button now has it: it isn't meant for a guest who can't be struck just then.</summary>
    private static bool Works(int lesson) => FightTouch._instance.Alive()?.GetSkillBtn(SiteOf(lesson)).Alive()?.skillNode is not { } skill || CharacterManager.HasItsUse(skill);

    private void Look()
    {
        if ((GameLibrary.isBossChuChang || taught != 0 && !Works(taught)) && (taught != 0 || last != 0 && Time.Seconds - usedAt < JustNow))
        {
            isCutOff = true;
            End();
        }

        if (SceneDungeons.instance.Alive() is not { isDungeonsEnd: false, isTaskDialoging: false } battle || GameLibrary.isBossChuChang
            || CharacterManager.playerCS.Alive() is not { isDie: false } hero || FightTouch._instance.Alive() is not { } controls
            || FightWords.Standing is not null)
            return;
        if (isCutOff && lastButton.Alive() is { } before && Works(last))
        {
            isCutOff = false;
            Tell(controls, last, before); // a guest has come in between
            return;
        }

        if (!lessons.TryPeek(out var next) || battle.indexSpawn < next.Wave || !Works(next.What))
            return;
        var reach = CharacterManager.IsSteered && hero.IsShooter ? ShootersReach : InReach;
        seen += battle.enemy.Exists(foe => foe.IsStanding() && Vector3.Distance(foe.Object.Position, hero.Object.Position) < reach) ? LookPeriod : 0;
        if (seen < (CharacterManager.IsSteered && next.Wave > 1 ? SettledLater : Settled))
            return;
        lessons.Dequeue();
        seen = 0;
        learnt.Add(next.What);
        End();
        if (controls.Learn(next.What) is not { } button || !CharacterManager.IsSteered)
            return;
        FightSounds.Say("skill-learnt");
        Tell(controls, next.What, button);
    }

    private void Tell(FightTouch controls, int lesson, SceneObject button)
    {
        (taught, last, lastButton) = (lesson, lesson, button);
        var text = lesson switch
        {
            > BattleKind.Gather and var grown => string.Format(TI18N.GetLang($"GrownSkill{SiteOf(grown)}"), controls.GetSkillBtn(SiteOf(grown))?.skillNode?.skill_name),
            _ => controls.GetSkillBtn(lesson)?.skillNode is { } skill ? TellSkill(skill) : "",
        };
        words = FightWords.Ask(text, ReadSeconds);
        CharacterManager.Taught = lesson < BattleKind.Focus ? lesson : 0;
        mark = Resource.CreatPrefabs("yd_guangq", button, Vector3.Zero, Effects);
        CallLater(End, Longest);
    }

    /// <summary>Its name and its key: what it does one sees by pressing it.</summary>
    private static string TellSkill(SkillNode skill) => string.Format(TI18N.GetLang("SkillLesson"), skill.skill_name, skill.site);

    private void Used(TOUCH_KEY key)
    {
        if (taught != 0 && key == FightTouch.GetSkillStatusByIndex(SiteOf(taught)))
        {
            usedAt = Time.Seconds;
            End();
        }
    }

    private void End()
    {
        CancelCalls(End);
        taught = CharacterManager.Taught = 0;
        words?.End();
        mark.Alive()?.Destroy();
    }
}
