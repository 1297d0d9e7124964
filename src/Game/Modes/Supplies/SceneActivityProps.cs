using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The old warehouse: wave after wave comes out from between the crates, around the player's hero. Each follows a little after
/// the one before it is calm; the last one wins.
/// </summary>
public partial class SceneActivityProps : HeroTeamScene
{
    private const int Agility = 30400, Wits = 30500;
    private const int LevelStep = 10;
    private const float Nearest = 1.5f, Farthest = 3;

    /// <summary>Nobody looks longer than this for a free place.</summary>
    private const int Tries = 20;

    private const float WholeRoom = 100;

    /// <summary>When nobody could hurt a guest for so long, those who are left are of no use here.</summary>
    private const float HelplessSeconds = 6;

    public static new SceneActivityProps? instance;

    /// <summary>The last wave of each kind.</summary>
    public static int POWERCOUNT => ActivityPropsNode.LastOfPower;

    public static int AGILECOUNT => ActivityPropsNode.LastOfAgility;

    public static int INTELCOUNT => ActivityPropsNode.LastOfIntelligence;

    /// <summary>Pattern of the places from which they come.</summary>
    public SpawnMonster? Spawan;

    /// <summary>The level's waves, and how many of them have come or are about to.</summary>
    private List<(float After, (int Id, float Level, float Scale)[] Guests)> waves = [];
    private int wave;
    private bool isAwaited;

    /// <summary>How far from the hero a stack wobbles, and how long it leaves those behind it dazed.</summary>
    private const long UnderCrates = 306000014;
    private const float StackWay = 2.5f;
    private WobblyStack? stack;

    /// <summary>What the team has done so far, and the seconds since it did any more.</summary>
    private long done;
    private float helpless;

    protected override SceneType OwnType => Level?.bigmap_id switch
    {
        Agility => SceneType.ACT_AGILE,
        Wits => SceneType.ACT_INTEL,
        _ => SceneType.ACT_POWER,
    };

    private static SceneNode? Level => Tables.Row<SceneNode>(GameLibrary.dungeonId);

    public override void InitScene()
    {
        instance = this;
        (Global.isFB, Global.heroFightType) = (true, DungeonHeroFightType.Three);
        CreateTeam();
        base.InitScene();
        if (Level is { } level)
            ReadWaves(level);
        if (waves.Count > 0)
            AwaitWave();
        else
            GameDebug.LogError("Loading jsonData is null.", DebugLevel.None);
    }

    /// <summary>The stack that wobbles: with a push it falls on those behind it, and they come at once, dazed.</summary>
    public override SceneObject? Beckons => stack.Alive() is { IsStanding: true } ? stack!.Object : null;

    public override (string Icon, string Words) Deed =>
        ("golden-chest", string.Format(CultureInfo.InvariantCulture,
            TI18N.GetLang(buried > 0 ? "WavesStackedAndBuried" : "WavesStacked"), waves.Count, buried));

    public override void RemoveCs(CharacterState cs)
    {
        base.RemoveCs(cs);
        if (enemy.Count > 0 || isAwaited || isDungeonsEnd)
            return;
        if (wave < waves.Count)
            AwaitWave();
        else
            WinCondition(true, false);
    }

    public override void DisableComponents()
    {
        base.DisableComponents();
        CancelCalls(CreatMonster);
    }

    protected override float SecondsUntilReturn => 8;

    /// <summary>
    /// Only magic reaches the clever ones, and none the quick: without the one hero who can hurt them a fight would never end.
    /// </summary>
    protected override bool IsQuiet => base.IsQuiet || helpless >= HelplessSeconds;

    protected override void OnFrame()
    {
        var before = done;
        done = 0;
        foreach (var hero in mCurHero)
            done += hero.TotalMakedDamage;
        helpless = done != before ? 0 : helpless + Time.Delta;
        SwingLoads();
        base.OnFrame();
    }

    protected override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_ActivityAI>();

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    /// <summary>The waves of a level are the rows from its first on, as long as somebody comes in its difficulty.</summary>
    private void ReadWaves(SceneNode level)
    {
        var rows = QvDataNodeTable<ActivityPropsNode>.GetSingleton();
        var difficulty = (level.SceneId - level.bigmap_id) % LevelStep - 1;
        for (var number = level.elite_id; rows.FindDataByType(number) is { } row
            && GuestsOf(row, difficulty) is { Length: > 0 } guests; number++)
            waves.Add((row.interval, guests));
    }

    private static (int, float, float)[] GuestsOf(ActivityPropsNode row, int difficulty)
    {
        var list = difficulty switch
        {
            1 => row.monster_ordinary,
            2 => row.monster_difficult,
            3 => row.monster_great,
            4 => row.monster_nightmare,
            5 => row.monster_abyss,
            _ => row.monster_simple,
        };
        return [.. (list ?? []).OfType<Array>().Where(static guest => guest.Length > 2)
            .Select(static guest => (Number<int>(guest, 0), Number<float>(guest, 1), Number<float>(guest, 2)))];

        static T Number<T>(Array guest, int at) where T : struct, System.Numerics.INumber<T> =>
            Json.TryNumber<T>(guest.GetValue(at), out var number) ? number : default;
    }

    private void AwaitWave()
    {
        isAwaited = true;
        var seconds = waves[wave++].After;
        CallLater(CreatMonster, seconds);
        Wobble();
        if (SceneUIManager.instance.Alive()?.TowerDefence is not { } counter)
            return;
        counter.ShowUI(false);
        counter.RefreshWave(seconds, wave, waves.Count);
    }

    private void CreatMonster()
    {
        isAwaited = false;
        var guests = waves[wave - 1].Guests;
        while (spwanList.Count < guests.Length)
            spwanList.Add(MakePlace());
        for (var i = 0; i < guests.Length; i++)
        {
            spwanList[i].Object.Position = FreePlace(i);
            spwanList[i].PropCreatMonster(guests[i].Id, guests[i].Level, guests[i].Scale, 1, "");
        }

        if (stack.Alive() is { IsStanding: true } left)
            left.Object.Destroy();
    }

    private SpawnMonster MakePlace()
    {
        var place = Spawan != null ? Spawan.Object.Copy(Object).GetComponent<SpawnMonster>()!
            : new SceneObject("Spawn", Object).AddComponent<SpawnMonster>();
        place.OnCreatMonster += (made, data) =>
        {
            data.sight = WholeRoom;
            if (made.GetComponent<Monster_AI>() is { } mind)
                mind.targetCs = player;
        };
        return place;
    }

    /// <summary>Before a wave comes, something wobbles near the player's hero.</summary>
    private void Wobble()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        var way = Maths.Towards(Chance.Range(0, 360), StackWay);
        if (!Navigation.Nearest(hero.Object.Position + way, out var place, Farthest, Navigation.WalkMask))
            return;
        stack = WobblyStack.Put(Object, place, Topple);
        if (wave == 1)
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("StackWobbles"));
    }

    private void Topple(CharacterState hero)
    {
        CancelCalls(CreatMonster);
        CreatMonster();
        foreach (var place in spwanList.Take(waves[wave - 1].Guests.Length))
        {
            if (place.thismCs.Alive() is { } guest)
                guest.AddStatesOf(UnderCrates, hero);
        }
    }

    /// <summary>Around the player's hero, and not on another's feet.</summary>
    private Vector3 FreePlace(int number)
    {
        var middle = player?.Object.Position ?? Object.Position;
        var place = middle;
        for (var i = 0; i < Tries; i++)
        {
            var way = Maths.Towards(Chance.Range(0, 360));
            if (!Navigation.Nearest(middle + way * Chance.Range(Nearest, Farthest), out place, Farthest, Navigation.WalkMask))
                continue;
            if (spwanList.Take(number).All(other => Vector3.Distance(other.Object.Position, place) >= Nearest / spwanList.Count))
                break;
        }

        return place;
    }
}
