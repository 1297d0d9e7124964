namespace Harbour.Server;

/// <summary>Somebody on an open map whom the server leads.</summary>
internal abstract class Being(long key, Spot at)
{
    public long Key => key;

    public Spot At { get; set; } = at;

    /// <summary>Where games believe that it goes.</summary>
    public Spot Told { get; set; } = at;

    public abstract bool IsThere { get; }
}

/// <summary>A foe on an open map.</summary>
internal sealed class Foe(long row, Place place, FoeRow what) : Being(FirstKey + row, new Spot(place.X, place.Z))
{
    /// <summary>Players, neighbours and foes are told apart by their keys.</summary>
    private const long FirstKey = 500_000_000;

    /// <summary>Rows are made for teams of three; here somebody walks alone.</summary>
    private const double BlowShare = 0.08;

    /// <summary>Rows of tricks have higher numbers than those of blows.</summary>
    private const int LastBlow = 3;

    public Place Place => place;

    public FoeRow Row => what;

    public int Level => place.Level;

    public Spot Home { get; } = new(place.X, place.Z);

    public int MaxHealth { get; } = (int)(what.Hp + what.LvHp * place.Level);

    public int Blow { get; } = Math.Max(1, (int)((what.Attack + what.LvAttack * place.Level) * BlowShare));

    public int Health { get; set; } = (int)(what.Hp + what.LvHp * place.Level);

    /// <summary>Whom it is after, or 0.</summary>
    public long Target { get; set; }

    /// <summary>Players who have a share in it.</summary>
    public HashSet<long> StruckBy { get; } = [];

    public double NextBlow { get; set; }

    /// <summary>It has one trick beside its blow, and shows it first.</summary>
    public bool HasTrick => what.SkillId is [_, var trick] && trick % 100 > LastBlow;

    public double NextTrick { get; set; }

    /// <summary>After its trick it sees nothing, and bears less.</summary>
    public double BlindFrom { get; set; } = double.MaxValue;

    public double ReturnsAt { get; set; }

    public override bool IsThere => Health > 0;

    public void Return()
    {
        (At, Told, Health, Target, NextTrick, BlindFrom) = (Home, Home, MaxHealth, 0, 0, double.MaxValue);
        StruckBy.Clear();
    }
}

/// <summary>A neighbour on their feet, played by the server.</summary>
internal sealed class Neighbour(long id, Person who, int level, Spot at) : Being(FirstKey + id, at)
{
    private const long FirstKey = 600_000_000;

    public long Id => id;

    public Person Who => who;

    public int Level => level;

    /// <summary>What theirs is called, or "".</summary>
    public string Guild { get; init; } = "";

    /// <summary>The foe for whom they are bound.</summary>
    public Foe? Aim { get; set; }

    public double NextBlow { get; set; }

    public double NextLine { get; set; }

    public double RestsUntil { get; set; }

    /// <summary>Players to whom they have said hello.</summary>
    public HashSet<long> Greeted { get; } = [];

    public override bool IsThere => true;
}

/// <summary>Something that has its place on an open map.</summary>
/// <param name="Weekday">The only day on which it is there, Monday first; 0 always.</param>
internal sealed record Place(int Type, long TypeId, double X, double Z, double Rotation, int Level, int Weekday)
{
    public const int Monster = 1, Person = 2, Camp = 4, Elite = 6;
}

/// <summary>What a foe is.</summary>
internal sealed record FoeRow(
    double Hp, double LvHp, double Attack, double LvAttack, double MovementSpeed, double StrikingDistance, double FieldDistance,
    double ChaseDistanc,
    double AttackSpeed, long[]? SkillId = null);

/// <summary>A neighbour whom the server plays.</summary>
/// <param name="Ahead">Levels between them and the player.</param>
/// <param name="Hours">From when to when they are about, in pairs.</param>
/// <param name="Guild">Where they are until something changes it: <see cref="Guilds.Of"/> knows.</param>
/// <param name="Heroes">Who fights for them: three in front, two behind, and a surprise.</param>
/// <param name="Pet">Who comes along when they go out, or 0.</param>
/// <param name="Mount">What carries them, or 0.</param>
internal sealed record Person(
    string Name, string Voice, int Ahead, int[] Hours, int Hero, int Guild, int Post, int[]? Heroes, string? About, int Pet,
    int Mount)
{
    public const int MostLevel = 80;

    private const string Table = "server_people";

    /// <summary>Everybody who lives in town.</summary>
    public static IReadOnlyDictionary<long, Person> All(Tables tables) => tables.Rows<Person>(Table);

    public static Person Of(Tables tables, long who) => tables.Row<Person>(Table, who);

    /// <summary>They keep up with the player.</summary>
    public int LevelBeside(int player) => Math.Clamp(player + Ahead, 1, MostLevel);

    public bool IsAbout(int hour) => Hours.Chunk(2).Any(pair => hour >= pair[0] && hour < pair[1]);
}
