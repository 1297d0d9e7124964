using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Guests who come by the clock: runners who look for the hero, and lost things that only wait to be found.
public partial class SceneBaseManager
{
    private const int Each = 10;
    private const float RunnersSight = 100;
    private const float SpeakAfter = 0.1f, SpeakSeconds = 2.5f, AnswerAfter = 1.2f;
    private const string FoundRing = "shiwu";

    /// <summary>Lost things that were found.</summary>
    private int found;
    private float foundAt = float.MinValue;

    /// <summary>Somebody has just got hold of the last thing that was lost: one wants to see that.</summary>
    internal bool IsCatching => Time.Seconds < foundAt + LeapSeconds + Holds;
    private Search? search;
    private readonly List<SceneObject> lost = [];
    private readonly HashSet<CharacterData> runners = [];

    /// <summary>Between two fights one is led to what still stands within so many paces.</summary>
    private const float Nearby = 14;

    /// <summary>Foes so near come first; a lost thing so near is found, also by who is busy with something else and only runs past it.</summary>
    private const float InFight = 5.5f, Beside = 2.4f, LookForLost = 0.2f;

    /// <summary>What one sees comes before what lies behind one, unless that is so much nearer.</summary>
    private const float Unseen = 8;

    /// <summary>Something lost, once nobody is near to be fought: who is led on first walks past it.</summary>
    public virtual SceneObject? LostNearby(Vector3 from)
    {
        if (lost.Count == 0)
            return null;
        foreach (var foe in enemy)
        {
            if (foe.IsStanding() && !lost.Contains(foe.Object) && Vector3.Distance(foe.Object.Position, from) < InFight)
                return null;
        }

        var (nearest, least) = ((SceneObject?)null, float.MaxValue);
        foreach (var thing in lost)
        {
            if (thing == null || Vector3.Distance(thing.Position, from) is not (< Nearby and var far))
                continue;
            far += BattleUtil.IsInView(thing.Position) ? 0 : Unseen;
            if (far < least)
                (nearest, least) = (thing, far);
        }

        return nearest;
    }

    /// <summary>It leaps into somebody's arms, so high and in so many seconds, and is held there until it is put away: one sees that one has it. Whoever steers needs theirs, if a friend is there.</summary>
    private const float LeapsHigh = 1.4f, LeapSeconds = 0.6f, ArmsHigh = 0.4f, Before = 0.45f, Holds = 0.6f;

    /// <summary>The places of those who come by the clock.</summary>
    public List<SpawnMonster> spawnMonsterList = [];

    /// <summary>Lets the level's runners come.</summary>
    public void TimingBrush()
    {
        if (m_MapEditorMode || RowsOf<EscortConfigNode>(static row => row.sceneId == GameLibrary.dungeonId) is not [var row, ..])
            return;
        foreach (var enemy in row.enemyDataList)
            Begin(enemy, enemy.position, 0, row.startTime, row.refreshTime, Chase);

        void Chase(SceneObject made, CharacterData data)
        {
            data.sight = RunnersSight;
            runners.Add(data);
            if (made.GetComponent<Monster_AI>() is { } mind)
                mind.targetCs = player;
        }
    }

    /// <summary>Nobody goes back for it, and no wave waits.</summary>
    protected void ForgetAbout(CharacterState foe) => runners.Add(foe.CharData!);

    /// <summary>It came by the clock, and runs to the hero from wherever it is.</summary>
    protected bool IsRunner(CharacterState? foe) => foe.Alive()?.CharData is { } data && runners.Contains(data);

    /// <summary>Lays out the level's lost things.</summary>
    public void CreateBoxMonster()
    {
        if (RowsOf<BoxMonsterNode>(static row => row.sceneId == GameLibrary.dungeonId) is not [var row, ..])
            return;
        // Whoever steers would be past the first of them by the time it came.
        foreach (var thing in row.enemyDataList)
            Begin(thing, thing.position, thing.eulerAngle.Y, CharacterManager.IsSteered ? 0 : row.startTime, row.refreshTime, Wait);
        CallEvery(Knock, LookForLost, LookForLost);

        void Wait(SceneObject made, CharacterData data)
        {
            if (made.GetComponent<Monster_AI>() is { } mind)
                mind.Enabled = false;
            if (made.GetComponent<CharacterState>() is not { } unit)
                return;
            lost.Add(made);
            var ring = Resource.CreatPrefabs(FoundRing, made, Vector3.Zero, "Effect/Prefabs/UI/");
            if (search is null)
                DeedLine.Begin(search = new Search(this, data.attrNode?.name, row.enemyDataList.Count));
            unit.OnDead += dead =>
            {
                ring.Alive()?.Destroy();
                lost.Remove(made);
                if (++found == row.enemyDataList.Count)
                    DeedLine.End(search, isDone: true);
                BoxMonsterDeadHandle(dead, row);
            };
        }
    }

    /// <summary>Whoever steers a hero to a lost thing has found it: a held attack would go for the next foe instead.</summary>
    private void Knock()
    {
        if (isDungeonsEnd || CharacterManager.Steered is not { isDie: false } hero)
            return;
        foreach (var thing in lost.Where(thing => thing != null && Vector3.Distance(thing.Position, hero.Object.Position) < Beside).ToArray())
        {
            if (thing.GetComponent<CharacterState>() is not { isDie: false } unit)
                continue;
            foundAt = Time.Seconds;
            unit.Hp(unit.currentHp, HUDType.DamagePlayer, false, hero, false);
            LeapIntoArms(thing, (Friends.MinBy(friend => Vector3.Distance(friend.Object.Position, thing.Position)) ?? hero).Object);
        }
    }

    private static void LeapIntoArms(SceneObject thing, SceneObject catcher)
    {
        Tossed.Begin(thing, () => catcher.Alive() is { } one ? one.Position + one.Forward * Before + Vector3.UnitY * ArmsHigh : thing.Position, LeapsHigh, LeapSeconds, 1, () =>
        {
            if (thing.Alive() is not { } caught)
                return;
            caught.SetParent(catcher);
            caught.LocalAngles = Vector3.Zero;
        });
    }

    private void Begin(PlacedEnemyData who, Vector3 at, float turn, float first, float interval, SpawnMonster.OnCreat welcome)
    {
        var place = CreateGO("Spawn_Monster", at, turn, Object).AddComponent<SpawnMonster>();
        (place.spawnTimer, place.interval, place.monsterCount) = (first, interval, Each);
        (place.spawnQueue, place.monsterLevel, place.lvlRate) = ((int)who.id, who.lv, who.lv);
        place.isKM = false; // it begins here, not with the level's own places
        place.OnCreatMonster += welcome;
        spawnMonsterList.Add(place);
        place.StartSpawn();
    }

    /// <summary>Who was found says something, and then the hero does, if nobody else has the word: else with the next one.</summary>
    private void BoxMonsterDeadHandle(CharacterState dead, BoxMonsterNode row)
    {
        Say(dead.Object, row.boxMonsterSpeak, SpeakAfter);
        Say(player?.Object, row.playerSpeak, AnswerAfter);

        void Say(SceneObject? who, string? words, float after)
        {
            if (who == null || string.IsNullOrEmpty(words))
                return;
            CDTimer.GetInstance().AddCD(after, (_, _) =>
            {
                if ((who == dead.Object || FightBubble.IsFree) && Said.Add(words))
                    FightWords.Say(who, words, SpeakSeconds);
            });
        }
    }

    /// <summary>One is asked to look for them whenever nobody has to be fought, and one of them is near; before a guest nobody is.</summary>
    private sealed class Search(SceneBaseManager scene, string? what, int all) : IDeed
    {
        private readonly string words = string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("FindLost"), what);

        public string? Asks => !scene.HasGuestCome && CharacterManager.Steered is { } hero && scene.LostNearby(hero.Object.Position) != null ? words : null;

        public (float Done, int All) Progress => (scene.found, all);

        public bool HasPassed => scene == null;
    }
}
