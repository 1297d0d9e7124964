using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The three stars of a level: what each asks for, and what has been done for it.
public partial class SceneBaseManager
{
    private const int Stars = 3, DefaultLevel = 101;

    /// <summary>1 for a normal level, 2 for an elite one.</summary>
    public int dungeonTypes = 1;

    /// <summary>The player has faced whoever waits at the end themselves: on auto he has other tricks, and nobody earns anything by not being met by those.</summary>
    internal bool HasFacedGuest { get; set; }

    /// <summary>What the modes count: deaths of heroes, hits taken, gold, goods.</summary>
    public int allHeroDeadCount, playerbeAtt7, playerbeAtt11;
    [NotContent] public Dictionary<long, int> goodsDic = [];

    /// <summary>Whom a star wants to arrive in good health; none for the heroes.</summary>
    public CharacterState? escortNPC
    {
        get => IsWardSafe ? null : escorted;
        set => (escorted, isEscort) = (value, value != null);
    }

    /// <summary>Nobody is after them any more: neither the picture nor an arrow thinks of them.</summary>
    internal bool IsWardSafe { get; set; }

    private CharacterState? escorted;

    /// <summary>There was somebody to escort, whatever has become of them.</summary>
    private bool isEscort;
    private readonly double[][] conditions = new double[Stars][];

    /// <summary>1 for each star that was won.</summary>
    public int[] star { get; } = new int[Stars];

    /// <summary>Gold picked up.</summary>
    public int Glod { get; set; }

    /// <summary>How much of it a star asks for; 0 where none does.</summary>
    public int GoldWanted => StarOf(StarKind.Gold) is >= 0 and var asks ? (int)ConditionOf(asks)[1] : 0;

    /// <summary>What each hit by a guest adds to one's time: whoever fights well is faster than who only strikes.</summary>
    public const int SecondsPerHit = 5;

    /// <summary>So often a guest has hit whoever steers.</summary>
    public virtual int Hits => 0;

    /// <summary>What a way took that one needn't go again, and that counts all the same.</summary>
    protected virtual int KnownWay => 0;

    /// <summary>The seconds that count: nobody loses any while people talk.</summary>
    public int Clock => (int)(currntTime - GameLibrary.starTime) + KnownWay + Hits * SecondsPerHit;

    /// <summary>Who has all stars there still has a time to beat: the seconds, and whose they are.</summary>
    internal partial (int Seconds, string Who)? Rival { get; }

    /// <summary>So many of them are left to beat that time, or for the star that asks to be fast; nothing where there is neither.</summary>
    public int? SecondsToBeat => (Rival?.Seconds ?? (StarOf(StarKind.Time) is >= 0 and var asks ? (int)ConditionOf(asks)[1] : null)) is { } wanted ? Math.Max(0, wanted - Clock) : null;

    public void InitStarConditions()
    {
        var level = GameLibrary.dungeonId < 1 ? DefaultLevel : GameLibrary.dungeonId;
        dungeonTypes = level % 2 == 1 ? 1 : 2;
        sceneNode = RowOf(level);
        if (sceneNode is null)
        {
            GameDebug.LogError("sceneNode为空", DebugLevel.None);
            return;
        }

        (conditions[0], conditions[1], conditions[2]) =
            (sceneNode.star_parameter1 ?? [], sceneNode.star_parameter2 ?? [], sceneNode.star_parameter3 ?? []);
    }

    /// <summary>Sees which stars the player has earned.</summary>
    public virtual void CommentsStar()
    {
        GameLibrary.meetStar = [];
        for (var i = 0; i < Stars; i++)
        {
            var isMet = IsMet(conditions[i] ?? []);
            GameLibrary.meetStar[i] = isMet;
            if (isMet)
                star[i] = 1;
        }

        GameLibrary.star = star;
        GameLibrary.starCounts = [.. conditions.Select((condition, i) => CountOf(condition ?? [], GameLibrary.meetStar[i]))];
    }

    /// <summary>What a mode of its own wants.</summary>
    public virtual bool Condition10() => false;

    /// <summary>How much of that was done, and how much is wanted; nothing where it isn't counted.</summary>
    protected virtual (int Done, int Wanted) Feat => (0, 0);

    /// <summary>The player has done something clever.</summary>
    internal virtual void Note(Feats feat) { }

    /// <summary>A star is still to be won by a great skill while the guest is off guard.</summary>
    internal virtual bool WantsSpot => false;

    /// <summary>The star, from 0, that asks for something of this kind; below 0 for none.</summary>
    private protected int StarOf(StarKind kind) => Array.FindIndex(conditions, condition => KindOf(condition) == kind);

    private static StarKind KindOf(double[] condition) => condition is [var kind, ..] ? (StarKind)kind : StarKind.Win;

    protected IReadOnlyList<double> ConditionOf(int star) => conditions[star];

    /// <summary>What was counted for a star. Mistakes are only told where they have cost it.</summary>
    private string CountOf(double[] condition, bool isMet)
    {
        var wanted = condition.Length > 1 ? (int)condition[1] : 0;
        return KindOf(condition) switch
        {
            StarKind.Time => InMinutes(Clock),
            StarKind.Foes => Of(killDic.GetValueOrDefault(wanted), (int)condition.ElementAtOrDefault(2)),
            StarKind.NobodyDown when !isMet => string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("StarDowns"), playerDeadNum),
            StarKind.Goods => Of(goodsDic.GetValueOrDefault(wanted), (int)condition.ElementAtOrDefault(2)),
            StarKind.Health when !isMet => Text((int)(100 * leastHealth)) + "%",
            StarKind.Hits when !isMet => Text(playerbeAtt7),
            StarKind.Feat when !isMet && Feat is { Wanted: > 1, Done: > 0 } feat => string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("StarShort"), feat.Wanted - feat.Done),
            StarKind.Slips when !isMet && playerbeAtt11 > wanted => string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("StarOver"), playerbeAtt11 - wanted),
            StarKind.Gold => Of(Glod, wanted),
            StarKind.Falls when !isMet => Text(allHeroDeadCount),
            _ => "",
        };

        static string Of(int done, int wanted) => $"{Text(done)}/{Text(wanted)}";
        static string Text(int count) => count.ToString(CultureInfo.InvariantCulture);
        static string InMinutes(int seconds) => string.Create(CultureInfo.InvariantCulture, $"{seconds / 60}:{seconds % 60:00}");
    }

    private bool IsMet(double[] condition)
    {
        return KindOf(condition) switch
        {
            StarKind.Win => isFinish,
            StarKind.Time => Value(1) >= 1 && Clock <= Value(1),
            StarKind.Foes => killDic.GetValueOrDefault(Value(1)) >= Value(2),
            StarKind.NobodyDown => playerDeadNum == 0,
            StarKind.Goods => goodsDic.GetValueOrDefault(Value(1)) >= Value(2),
            StarKind.Towers => agents.Count(unit => unit.state == Modestatus.Tower && unit.groupIndex == CharacterManager.playerGroupIndex) >= Value(1),
            StarKind.Health => leastHealth >= Value(1) / 100f,
            StarKind.Hits => playerbeAtt7 <= Value(1),
            StarKind.Feat => Condition10(),
            StarKind.Slips => playerbeAtt11 <= Value(1) && (HasFacedGuest || !StoryRules.IsFirstTwo),
            StarKind.Gold => Glod >= Value(1),
            StarKind.Falls => allHeroDeadCount <= Value(1),
            _ => false,
        };

        int Value(int at) => at < condition.Length ? (int)condition[at] : 0;
    }

    private float leastHealth;

    /// <summary>The share of health of whoever is escorted, else of the hero who has least; 0 for who has fallen.</summary>
    private protected virtual float LeastHealth()
    {
        if (sceneType == SceneType.Dungeons_MB1 && !isEscort)
            escortNPC = player;
        return isEscort ? Health(escorted!) : players.Select(Health).DefaultIfEmpty(1).Min();

        static float Health(CharacterState unit) => !unit.IsStanding() ? 0 : (float)unit.currentHp / unit.maxHp;
    }
}
