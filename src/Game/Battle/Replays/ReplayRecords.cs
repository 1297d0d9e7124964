using System.Globalization;

namespace Harbour.Game;

/// <summary>What can happen to a unit in a record. The numbers are stored.</summary>
public enum RecordType { Vector2 = 1, Vector3 = 2, Target = 3, Approach = 4, Attack = 5, Skill = 6, Damage = 7, Death = 8,
    LocalTransform = 9, Stop = 10 }

/// <summary>Whom a unit is after; an empty text for nobody.</summary>
public sealed record RecordTargetData(string id);

/// <summary>A unit begins to walk up to somebody, or ends it.</summary>
public sealed record RecordApproachData(bool ai, string? id);

/// <summary>A unit begins to strike, or ends it.</summary>
public sealed record RecordAttackData(bool at, string? id);

public sealed record RecordSkillData(long id);

/// <summary>All that a hero has dealt.</summary>
public sealed record RecordDamageData(string? atk, int dmg);

/// <summary>Who killed the unit, if that is known.</summary>
public sealed record RecordDeathData(string? id);

/// <summary>Where the unit stands, and which way it looks.</summary>
public sealed record RecordLocalTransformData(float x, float y, float z, float aY);

public sealed record RecordStopData(bool st);

/// <summary>One thing that happened: when, to whom, and what. The members are in the order of the text.</summary>
public sealed class RecordData(float time, string replayId, RecordType recordType)
{
    /// <summary>Seconds since the fight began.</summary>
    public float ti = Round(time);
    public string id = replayId;
    public int ty = (int)recordType;
    public RecordTargetData? tg;
    public RecordApproachData? ap;
    public RecordAttackData? at;
    public RecordSkillData? sk;
    public RecordDamageData? dmg;
    public RecordDeathData? die;
    public RecordLocalTransformData? lTr;
    public RecordStopData? st;

    /// <summary>Two decimals are enough, and make short texts.</summary>
    public static float Round(float value) =>
        (float)Math.Round(double.Parse(value.ToString("G7", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture), 2);

    /// <exception cref="FormatException">A part is missing or of another kind.</exception>
    public static RecordData Read(JsonMap told)
    {
        var type = (RecordType)AscertainUtil.TryGetInt(told, "ty", 0);
        var record = new RecordData(AscertainUtil.TryGetFloat(told, "ti", 0), AscertainUtil.TryGetString(told, "id", ""), type);
        switch (type)
        {
            case RecordType.Target: record.tg = new(Json.TextOf(Part("tg", "id"))); break;
            case RecordType.Approach: record.ap = new(Flag("ap", "ai"), Part("ap", "id") as string); break;
            case RecordType.Attack: record.at = new(Flag("at", "at"), Part("at", "id") as string); break;
            case RecordType.Skill: record.sk = new(Number<long>("sk", "id")); break;
            case RecordType.Damage: record.dmg = new(Part("dmg", "atk") as string, Number<int>("dmg", "dmg")); break;
            case RecordType.Death: record.die = new(Part("die", "id") as string); break;
            case RecordType.LocalTransform: record.lTr = new(Place("x"), Place("y"), Place("z"), Place("aY")); break;
            case RecordType.Stop: record.st = new(Flag("st", "st")); break;
        }

        return record;

        object? Part(string what, string name) =>
            told.GetValueOrDefault(what) is JsonMap part && part.TryGetValue(name, out var value)
            ? value : throw new FormatException($"A record has no {what}.{name}");

        bool Flag(string what, string name) =>
            Part(what, name) as bool? ?? throw new FormatException($"{what}.{name} is neither true nor false");

        T Number<T>(string what, string name) where T : struct, System.Numerics.INumber<T> =>
            Json.TryNumber<T>(Part(what, name), out var number) ? number
            : throw new FormatException($"{what}.{name} is no such number");

        float Place(string axis) => Number<float>("lTr", axis) is var number && float.IsFinite(number) ? Round(number)
            : throw new FormatException("A place is nowhere");
    }
}

/// <summary>Who fought: both sides' heroes by their seats, as the server told them.</summary>
public sealed class RecordInitData
{
    public int ty;
    public JsonMap oh = [], eh = [];
}

/// <summary>A whole fight.</summary>
public sealed class RecordAllData
{
    private const char BetweenChunks = '|', BeforeTeams = '&';

    public RecordInitData? init;
    public List<RecordData> dataList = [];

    /// <summary>Reads what <see cref="ReplaySystem.GetRecordData"/> wrote, or one object with all of it.</summary>
    /// <exception cref="FormatException">The text is no whole record of a fight.</exception>
    public static RecordAllData Read(string text)
    {
        var all = new RecordAllData();
        if (text.IndexOf(BeforeTeams) is var end && end < 0)
        {
            var whole = Map(text);
            all.init = ReadTeams(whole.GetValueOrDefault("init") as JsonMap);
            all.Add(whole.GetValueOrDefault("dataList"));
            return all;
        }

        // Texts of heroes may hold any letter, those of records don't.
        all.init = ReadTeams(Map(text[(end + 1)..]));
        foreach (var chunk in text[..end].Split(BetweenChunks, StringSplitOptions.RemoveEmptyEntries))
            all.Add(Value(chunk));
        return all;
    }

    private void Add(object? records)
    {
        foreach (var record in records as Array ?? throw new FormatException("The records are no list"))
            dataList.Add(RecordData.Read(record as JsonMap ?? throw new FormatException("A record is no object")));
    }

    private static RecordInitData ReadTeams(JsonMap? told) =>
        told?.GetValueOrDefault("oh") is JsonMap own && told.GetValueOrDefault("eh") is JsonMap theirs
        ? new RecordInitData { ty = AscertainUtil.TryGetInt(told, "ty", 0), oh = own, eh = theirs }
        : throw new FormatException("Nobody is told to have fought");

    private static JsonMap Map(string text) => Value(text) as JsonMap ?? throw new FormatException("The text is no object");

    private static object? Value(string text)
    {
        try
        {
            return Json.Read(text);
        }
        catch (Exception broken) when (broken is System.Text.Json.JsonException or InvalidOperationException)
        {
            throw new FormatException(broken.Message, broken);
        }
    }
}
