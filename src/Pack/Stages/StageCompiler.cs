/*
 * Compiles the lines of a stage in passes that build on each other. Name gives every named thing
 * and every trigger its id, Make fills the map with the things, and StageScript then writes the
 * triggers, which may speak of any of them. Last come the checks for unused things and for endless
 * circles, which need the finished result. The passes share the names, the map and the lists of
 * lines kept by the first. ForEach runs each pass and turns a thrown mistake into a complaint, so
 * one broken line doesn't stop the others.
 */
using Harbour.Game;
using PB_StageDatas;

namespace Harbour.Pack;

/// <summary>Turns the text of a stage into the message that the game loads.</summary>
internal sealed class StageCompiler
{
    /// <summary>Seconds between two steps of a battle: nothing happens oftener.</summary>
    public const float Tick = 0.02f;

    private readonly StageNames names = new();
    private readonly MapEditConfigData map = new();
    private readonly HashSet<int> monsters;
    private readonly HashSet<string> doors;
    private readonly Action<SourceException> complain;
    /// <summary>
    /// Filled by Name and gone through by Make, in the order of the text; the line is kept for its
    /// details and for blame.
    /// </summary>
    private readonly List<(StageLine Line, StageThing Thing)> things = [];
    /// <summary>
    /// Holds nameless triggers too, so that a circle can be traced from an id back to its line.
    /// </summary>
    private readonly List<(StageLine Line, int Id)> triggers = [];
    /// <summary>
    /// Set by ForEach in whatever pass a mistake occurs, and never taken back.
    /// </summary>
    private bool hasMistakes;

    private StageCompiler(HashSet<int> monsters, HashSet<string> doors, Action<SourceException> complain) =>
        (this.monsters, this.doors, this.complain) = (monsters, doors, complain);

    /// <param name="lines">The text.</param>
    /// <param name="monsters">The rows of monsters that the game has.</param>
    /// <param name="doors">The models of doors.</param>
    /// <param name="complain">Hears each mistake; the rest is checked all the same.</param>
    public static MapEditConfigData Build(
        List<StageLine> lines, HashSet<int> monsters, HashSet<string> doors, Action<SourceException> complain)
    {
        var compiler = new StageCompiler(monsters, doors, complain);
        compiler.ForEach(lines, compiler.Name);
        compiler.ForEach(compiler.things, made => compiler.Make(made.Line, made.Thing));
        var script = new StageScript(compiler.names, compiler.map);
        // A trigger whose line is broken doesn't enter the map, so the search for circles doesn't
        // see it.
        compiler.ForEach(compiler.triggers, made => compiler.map.triggerDatas.Add(script.Write(made.Line, made.Id)));

        // What a broken line names isn't unused.
        if (!compiler.hasMistakes)
            compiler.ForEach(compiler.names.All, CheckUse);
        // Throwing inside ForEach is how a circle gets reported without hiding the next. The blame
        // falls on the first trigger of the circle, which also ends the chain: A -> B -> A.
        compiler.ForEach(StageCircles.Find(compiler.map), circle => throw compiler.triggers.Find(t => t.Id == circle[0].id).Line
            .Mistake("this runs in circles without a wait: " + string.Join(" -> ", circle.Select(compiler.NewsOf))));
        // The map is returned even after mistakes, lacking what the broken lines would have added.
        // Whether it is complete shows only in whether complain was called.
        return compiler.map;
    }

    /// <summary>First all names: a line may speak of what comes later.</summary>
    private void Name(StageLine line)
    {
        // The word "when" anywhere makes the line a trigger, so this must be asked before the
        // first word is taken for a kind.
        if (line.Words.Contains("when"))
        {
            var (name, _, news) = StageScript.HeadOf(line);
            // A trigger without a name still needs an id of its own, but doesn't enter the names
            // under one.
            triggers.Add((line, name.Length > 0 ? names.Add(StageKind.Trigger, name, line).Id : names.NextId(StageKind.Trigger)));
            // An event sets this trigger off, so it needs no mention elsewhere. One that is merely
            // "called" stays unmarked, and CheckUse can then complain if nothing calls it.
            if (name.Length > 0 && news is not ["called"])
                names.Find(name)!.IsUsed = true;
            return;
        }

        // Triggers and units are kinds as well, but can't be declared this way: the former are
        // known by "when", the latter stand below a group.
        if (line.Words is not [var kind, var called, ..] || !Enum.TryParse<StageKind>(kind, ignoreCase: true, out var known)
            || known is StageKind.Trigger or StageKind.Unit)
            throw line.Mistake($"a stage has no \"{line.Words[0]}\"");
        things.Add((line, names.Add(known, called, line)));
        if (known == StageKind.Group)
            ForEach(line.Below, NameMonster);
    }

    private void NameMonster(StageLine line)
    {
        // Lines of any other form pass silently here, since MonsterOf reads them again and does
        // the complaining.
        if (line.Words is ["monster", _, "as", var name, ..])
            names.Add(StageKind.Unit, name, line);
    }

    /// <summary>
    /// Adds the thing to the map's list for its kind, under the id that the first pass gave it. It
    /// throws before adding if the line is broken, so nothing half made gets in.
    /// </summary>
    private void Make(StageLine line, StageThing thing)
    {
        var (id, name) = (thing.Id, thing.Name);
        var said = line.Description;
        switch (thing.Kind)
        {
            case StageKind.Point:
                map.pointDatas.Add(new PointInfo { id = id, name = name, position = PlaceOf(said), rotation = TurnOf(said) });
                break;
            case StageKind.Points:
                var points = new PointInfoArray { id = id, name = name };
                // The members carry nothing but their ids; the places are in the map's own list of
                // points.
                points.points.AddRange(Members(line, StageKind.Point).Select(static point => new PointInfo { id = point }));
                map.pointArray.Add(points);
                break;
            case StageKind.Path:
                var path = new PathInfo { id = id, name = name, pathType = (int)LOOP_TYPE.LT_ONCE };
                path.points.AddRange(Members(line, StageKind.Point).Select(static point => new PointInfo { id = point }));
                map.pathDatas.Add(path);
                break;
            case StageKind.Group:
                var group = new MonsterGroupInfo { id = id, name = name };
                // The inner ForEach catches the mistakes of single monsters, so a broken one is
                // left out while the group and its other members stay.
                ForEach(line.Below, monster => group.memberInfos.Add(MonsterOf(monster)));
                // This also strikes when there were monsters but each of them was broken; then it
                // is reported on top of their own mistakes.
                map.monsterDatas.Add(group.memberInfos.Count > 0 ? group : throw line.Mistake("a group has monsters below it"));
                break;
            case StageKind.Groups:
                var groups = new MonsterGroupArray { id = id, name = name };
                groups.groupIds.AddRange(Members(line, StageKind.Group));
                map.monsterGroupArray.Add(groups);
                break;
            case StageKind.Timer:
                // The count is cut to a whole number, and 0 or less means forever: "times 3" rings
                // three times, "times 0" without end.
                var (every, times) = (said.Number("every"), (int)said.Number("times"));
                var type = times > 0 ? TIMMER_REPEAT_TYPE.TRT_CertainTimes : TIMMER_REPEAT_TYPE.TRT_Forever;
                // A pause of 0.01 is refused, as it is shorter than one step of the battle.
                if (every < Tick)
                    throw line.Mistake($"a timer rings every {Tick} s at most");
                map.TimmerDatas.Add(new TimmerInfo { id = id, name = name, time = every, repeatType = (int)type, repeatTimes = times });
                break;
            case StageKind.Value:
                // Values are whole, so fractions are cut off: "from 2.7" starts at 2. A Number
                // keeps them.
                var (start, most) = (said.Number("from"), said.Number("of"));
                map.valueDatas.Add(new ValueInfo { id = id, name = name, defaultValue = (int)start, maxValue = (int)most });
                break;
            case StageKind.Number:
                map.floatValues.Add(new FloatValueInfo
                {
                    id = id, name = name, defaultValue = said.Number("from"), maxValue = said.Number("of"),
                });
                break;
            case StageKind.Zone:
                map.surveyedAreaDatas.Add(ZoneOf(said, id, name));
                break;
            case StageKind.Door:
                if (!doors.Contains(said.Word(2)))
                    throw line.Mistake($"there is no door model \"{said.Word(2)}\"");
                // The state is 0 for an open door and 1 for any other, so a door is closed unless
                // the line says "open".
                map.doors.Add(new DoorInfo
                {
                    id = id, name = name, modelName = said.Word(2), state = said.Says("open") ? 0 : 1,
                    position = PlaceOf(said), rotation = TurnOf(said), scale = SizeOf(said),
                });
                break;
            case StageKind.Obstacle:
                map.obstacles.Add(new ObstacleInfo
                {
                    id = id, name = name, pos = PlaceOf(said), rot = TurnOf(said), modelSize = SizeOf(said),
                });
                break;
        }
    }

    /// <summary>"monster 202000100 as chief at 3,8 turn 180 level 4"; the name may be left out.</summary>
    private MonsterPlaceInfo MonsterOf(StageLine line)
    {
        if (line.Words is not ["monster", var row, ..] || !int.TryParse(row, out var type))
            throw line.Mistake("here stands \"monster\" and the number of its row");
        if (!monsters.Contains(type))
            throw line.Mistake($"there is no monster {type}");
        var said = line.Description;
        // The pattern matches the one in NameMonster, so a name found here has already been
        // through the first pass, and Find is relied on to know it.
        var name = line.Words is [_, _, "as", var called, ..] ? called : "";
        // A monster "beside" something has a relative place and isn't a master, and its "at" may
        // be missing. Without "beside", PlaceOf insists on "at". Size and level are 1 if unsaid.
        return new MonsterPlaceInfo
        {
            id = name.Length > 0 ? names.Find(name)!.Id : names.NextId(StageKind.Unit),
            type = type, name = name, pos = said.Has("beside") ? VectorOf(said, "at") : PlaceOf(said), rot = TurnOf(said), scale = said.Number("size", 1),
            relativePos = VectorOf(said, "beside"), isMaster = !said.Has("beside"),
            level = (int)said.Number("level", 1), camp = (int)said.Number("side"),
            dialogId = (int)said.Number("says"), isElite = said.Says("elite"),
        };
    }

    /// <summary>
    /// Corners decide the shape: with them the zone is four-sided, without them it is a circle that
    /// needs a place and a radius above 0.
    /// </summary>
    private static SurveyedAreaInfo ZoneOf(DescriptionLine said, int id, string name)
    {
        var zone = new SurveyedAreaInfo { id = id, name = name };
        if (!said.Has("corners"))
        {
            (zone.type, zone.position, zone.radius) = ((int)SURVEYED_AREA_TYPE.SAT_Circle, PlaceOf(said), said.Number("radius"));
            return zone.radius > 0 ? zone : throw said.Mistake("a zone has a radius, or corners");
        }

        // The order matters, as each corner goes into a field of its own: left top, right top,
        // right bottom, left bottom.
        if (said.Rows("corners", 2) is not [var leftTop, var rightTop, var rightBottom, var leftBottom])
            throw said.Mistake("a zone has four corners, one after another around it");
        zone.type = (int)SURVEYED_AREA_TYPE.SAT_Square;
        (zone.pointLeftTop, zone.pointRightTop) = (VectorOf(leftTop), VectorOf(rightTop));
        (zone.pointRightBottom, zone.pointLeftBottom) = (VectorOf(rightBottom), VectorOf(leftBottom));
        // The middle between two opposite corners: 0,0 and 4,6 give 2,3. Taking the last number of
        // a row finds the depth whether or not a height stands before it; the middle itself gets
        // height 0.
        zone.position = VectorOf([(leftTop[0] + rightBottom[0]) / 2, (leftTop[^1] + rightBottom[^1]) / 2]);
        return zone;
    }

    /// <summary>
    /// The names begin at the third word, after the kind and the thing's own name, and there must
    /// be at least one.
    /// </summary>
    private List<int> Members(StageLine line, StageKind kind) => line.Words.Length > 2
        ? [.. line.Words.Skip(2).Select(name => names.Get(name, kind, line).Id)]
        : throw line.Mistake($"here stand the names of each {StageNames.KindOf(kind)}");

    private static MP_Vector3 PlaceOf(DescriptionLine said) => VectorOf(said, "at") ?? throw said.Mistake("\"at\" and a place are missing");

    /// <summary>
    /// Turns go about the upright axis alone; x and z keep their defaults.
    /// </summary>
    private static MP_Vector3 TurnOf(DescriptionLine said) => new() { y = said.Number("turn") };

    private static MP_Vector3 SizeOf(DescriptionLine said)
    {
        var size = said.Vector("size", System.Numerics.Vector3.One);
        return new MP_Vector3 { x = size.X, y = size.Y, z = size.Z };
    }

    /// <summary>
    /// Gives null if the key is missing, which PlaceOf turns into a mistake and MonsterOf accepts.
    /// Of several rows, the first counts.
    /// </summary>
    private static MP_Vector3? VectorOf(DescriptionLine said, string key) => said.Has(key) ? VectorOf(said.Rows(key, 2)[0]) : null;

    /// <summary>Two numbers lie on the ground; of three the second is the height.</summary>
    private static MP_Vector3 VectorOf(float[] row) => new() { x = row[0], y = row.Length > 2 ? row[1] : 0, z = row[^1] };

    /// <summary>
    /// Has to run after all passes that can mark a thing as used. Units and doors may go
    /// unmentioned, and things without a line have nothing to blame.
    /// </summary>
    private static void CheckUse(StageThing thing)
    {
        if (!thing.IsUsed && thing.Line is { } line && thing.Kind is not (StageKind.Unit or StageKind.Door))
            throw line.Mistake($"nothing in the stage uses the {StageNames.KindOf(thing.Kind)} \"{thing.Name}\"");
    }

    /// <summary>
    /// Quotes the whole line instead of a name, because a trigger may have none.
    /// </summary>
    private string NewsOf(TriggerInfo trigger) => $"\"{triggers.Find(t => t.Id == trigger.id).Line.Text}\"";

    /// <summary>
    /// Calls may be nested, as for the monsters of a group: the innermost one catches the mistake,
    /// and the outer step goes on.
    /// </summary>
    private void ForEach<T>(IEnumerable<T> all, Action<T> what)
    {
        // Taking the next item happens outside the try, so a mistake thrown by the sequence itself
        // would end the whole pass. Exceptions of other types are let through as well.
        foreach (var one in all)
        {
            try
            {
                what(one);
            }
            catch (SourceException mistake)
            {
                hasMistakes = true;
                complain(mistake);
            }
        }
    }
}
