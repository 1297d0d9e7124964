/*
 * Turns a trigger line and the steps below it into a graph of nodes for the game. Write reads the
 * head and makes the root, Listen fills in the event and its targets, and Follow goes through the
 * steps and hangs actions, conditions and blocks onto the graph. Things must be in StageNames
 * before Write, since a phrase that names an unknown one is a mistake. Writing also changes what
 * is shared: it marks things as used, takes new ids and adds arrays to the map.
 */
using Harbour.Game;
using PB_StageDatas;

namespace Harbour.Pack;

/// <summary>
/// Makes the triggers of a stage. Steps follow one another; what stands below an "if" happens when it holds, and the line
/// behind it doesn't wait for that.
/// </summary>
internal sealed class StageScript(StageNames names, MapEditConfigData map)
{
    private const string Called = "called";

    /// <summary>
    /// Goes on counting from one trigger to the next, so node ids are unique among the triggers
    /// that one instance writes.
    /// </summary>
    private int lastNode;

    /// <summary>The name before "when", or none: "alarm: when bell rings", "alarm off: when bell rings".</summary>
    public static (string Name, bool IsOff, string[] News) HeadOf(StageLine line)
    {
        // The line must hold the word "when": without it start is -1 and the slice below throws.
        var words = line.Words;
        var start = Array.IndexOf(words, "when");
        var name = string.Join(' ', words[..start]);
        if (start > 0 && !name.EndsWith(':'))
            throw line.Mistake("a trigger's name ends with a colon");
        // The ending is five characters long, which the slice cuts off: "alarm off:" becomes
        // "alarm". A lone "off:" has no space before it, so that trigger is named "off" and stays
        // enabled.
        var isOff = name.EndsWith(" off:", StringComparison.Ordinal);
        return (isOff ? name[..^5] : name.TrimEnd(':'), isOff, words[(start + 1)..]);
    }

    public TriggerInfo Write(StageLine line, int id)
    {
        var (_, isOff, news) = HeadOf(line);
        if (line.Below.Count == 0)
            throw line.Mistake("this trigger leads nowhere: nothing stands below it");
        var graph = new TriggerHandlerInfo { root = new TriggerRootNodeData { node = NewNode(null, TriggerNodeType.TNT_EMPTY) } };
        Listen(graph.root, news, line);
        Follow(graph, graph.root.node!, line.Below);
        return new TriggerInfo { id = id, name = line.Text, defaultEnabled = !isOff, nodes = graph };
    }

    /// <summary>Several things may be named with "or" between them.</summary>
    private void Listen(TriggerRootNodeData root, string[] news, StageLine line)
    {
        root.eventInfo = new TriggerEventInfo();
        // A bare "when" or "when called" leaves the event without an id or targets.
        if (news is [] or [Called])
            return;
        var subjects = new List<string> { news[0] };
        var rest = 1;
        // With "a or b rings", rest goes from 1 to 3: a and b are the subjects, and "rings" is the
        // end they share. Checking rest + 1 keeps a closing "or" from reading past the array.
        for (; rest + 1 < news.Length && news[rest] == "or"; rest += 2)
            subjects.Add(news[rest + 1]);
        foreach (var subject in subjects)
        {
            string[] words = [subject, .. news[rest..]];
            if (StagePhrase.Find(StageLanguage.News, words, names, line) is not var (heard, said))
                throw line.Mistake($"no stage tells \"{string.Join(' ', words)}\"");
            root.eventInfo.eventID = (int)heard.Event;
            root.targets.AddRange(said.Select(static word => word.Thing!.Target));
        }
    }

    /// <summary>
    /// Only an action moves from onward. An "if" or "one of" hangs below it and leaves it as it
    /// was, so the next line becomes a sibling of that branch.
    /// </summary>
    private void Follow(TriggerHandlerInfo graph, TriggerNodeData from, List<StageLine> lines)
    {
        foreach (var line in lines)
        {
            if (line.Words is ["if", .. var tests])
                Follow(graph, Block(graph, Test(graph, from, tests, line)), Below(line));
            else if (line.Text == "one of")
                Draw(graph, from, line);
            else if (line.Below.Count > 0)
                throw line.Below[0].Mistake("only \"if\" and \"one of\" have steps below them");
            else
                from = Act(graph, from, ActionOf(line));
        }
    }

    /// <summary>Each line below is a weight, with its steps below.</summary>
    private void Draw(TriggerHandlerInfo graph, TriggerNodeData from, StageLine line)
    {
        var draw = Act(graph, from, new TriggerHandlerCellInfo { handlerID = (int)TRIGGER_ACTION_SERIAL.T_A_S_RandomGroup });
        foreach (var way in Below(line))
        {
            if (way.Words is not ["weight", var weight] || !int.TryParse(weight, out var number) || number < 0)
                throw way.Mistake("here stands \"weight\" and a whole number");
            // Weights and children match by position. That holds because Block gives draw exactly
            // one child for each way, however many steps follow.
            draw.childrenWeights.Add(number);
            Follow(graph, Block(graph, draw), Below(way));
        }
    }

    /// <summary>Conditions that follow one another must all hold.</summary>
    private TriggerNodeData Test(TriggerHandlerInfo graph, TriggerNodeData from, string[] words, StageLine line)
    {
        // start may equal the length, so a bare "if" or a closing "and" still yields an empty
        // condition, which CellOf turns into a mistake. Each condition is the child of the one
        // before it, and the last is returned for the steps to hang from.
        for (var start = 0; start <= words.Length;)
        {
            var end = Array.IndexOf(words, "and", start) is >= 0 and var and ? and : words.Length;
            from = NewNode(from, TriggerNodeType.TNT_CONDITION);
            graph.conditions.Add(new TriggerConditionData { node = from, conditionInfo = CellOf(words[start..end], line) });
            start = end + 1;
        }

        return from;
    }

    private ConditionCellInfo CellOf(string[] words, StageLine line)
    {
        if (StagePhrase.Find(StageLanguage.Tests, words, names, line) is not var (test, said))
            throw line.Mistake($"a stage can't test \"{string.Join(' ', words)}\"");
        var cell = new ConditionCellInfo { targetAttrId = (int)test.What, operatorId = (int)test.Compare };
        if (words[0] == "it")
            cell.target = new TriggerTargetInfo { type = (int)TriggerTargetType.TTT_RuntimeEntity };
        else
        {
            cell.target = said[0].Thing!.Target;
            said.RemoveAt(0);
        }

        (cell.paramSourceType, cell.enumParam) = ((int)ParamSourceType.PST_Enum, test.Constant);
        // The constant set above stands when no word is left, as in "pack is gone". "it is in
        // yard" leaves a thing and "gold < 5" a number, and either one replaces the source.
        if (said is [{ Thing: { } thing }])
            (cell.paramSourceType, cell.selectParam) = ((int)ParamSourceType.PST_UserSelect, thing.Target);
        else if (said is [var number])
            (cell.paramSourceType, cell.inputIntParam) = ((int)ParamSourceType.PST_UserInputInt, (int)number.Number);
        return cell;
    }

    private TriggerHandlerCellInfo ActionOf(StageLine line)
    {
        if (line.Words is ["do", var action, .. var rest])
            return ActionOf(action, rest, line);
        if (StagePhrase.Find(StageLanguage.Deeds, line.Words, names, line) is not var (deed, said))
            throw line.Mistake($"a stage can't \"{line.Text}\"");
        if (deed.Action == TRIGGER_ACTION_SERIAL.T_A_S_WaitForSections && said[0].Number < StageCompiler.Tick)
            throw line.Mistake($"the shortest wait is {StageCompiler.Tick} s");
        if (deed.Action == TRIGGER_ACTION_SERIAL.T_A_S_PlaceRandomMonsterAtRandomPlace)
            said = said.ConvertAll(word => word with { Thing = ToDrawFrom(word.Thing!) });
        if (deed.Last is { } last)
            said.Add(new StageWord(null, last, ""));
        return CellOf(deed.Action, said);
    }

    /// <summary>The game draws a group and a point even where there is only one.</summary>
    private StageThing ToDrawFrom(StageThing thing)
    {
        if (thing.Kind is not (StageKind.Group or StageKind.Point))
            return thing;
        var kind = thing.Kind == StageKind.Group ? StageKind.Groups : StageKind.Points;
        // The array takes an id of its own but no entry in StageNames, so it can share the name of
        // what it wraps. Each call adds another array, even for the same thing.
        var one = new StageThing(thing.Name, names.NextId(kind), kind, thing.Line);
        if (kind == StageKind.Groups)
            map.monsterGroupArray.Add(new MonsterGroupArray { id = one.Id, name = one.Name, groupIds = { thing.Id } });
        else
            map.pointArray.Add(new PointInfoArray { id = one.Id, name = one.Name, points = { new PointInfo { id = thing.Id } } });
        return one;
    }

    /// <summary>Any action by its own name, with its parameters as they come: names of things, numbers, texts.</summary>
    private TriggerHandlerCellInfo ActionOf(string action, string[] parameters, StageLine line)
    {
        if (!Enum.TryParse<TRIGGER_ACTION_SERIAL>("T_A_S_" + action, out var serial))
            throw line.Mistake($"there is no action {action}");
        // A known name goes before a number, and a number before a text. Quotation marks are gone
        // by now, so a quoted 5 is a number too. Get is called after Find to mark the thing as
        // used.
        return CellOf(serial, [.. parameters.Select(word => names.Find(word) is { } thing
            ? new StageWord(names.Get(word, thing.Kind, line), 0, "")
            : StageWord.NumberOf(word) ?? new StageWord(null, 0, word))]);
    }

    private static TriggerHandlerCellInfo CellOf(TRIGGER_ACTION_SERIAL action, List<StageWord> said)
    {
        var cell = new TriggerHandlerCellInfo { handlerID = (int)action };
        cell.handlerParams.AddRange(said.Select(static (word, i) => word.ToParameter(i)));
        return cell;
    }

    private static List<StageLine> Below(StageLine line) =>
        line.Below.Count > 0 ? line.Below : throw line.Mistake("this leads nowhere: nothing stands below it");

    private TriggerNodeData Act(TriggerHandlerInfo graph, TriggerNodeData from, TriggerHandlerCellInfo action)
    {
        var node = NewNode(from, TriggerNodeType.TNT_ACTION);
        graph.actions.Add(new TriggerActionData { node = node, actionInfo = action });
        return node;
    }

    /// <summary>A block of its own: the steps below a condition run one after another, whatever they are.</summary>
    private TriggerNodeData Block(TriggerHandlerInfo graph, TriggerNodeData from)
    {
        var node = NewNode(from, TriggerNodeType.TNT_EMPTY);
        graph.emptyNodes.Add(node);
        return node;
    }

    private TriggerNodeData NewNode(TriggerNodeData? from, TriggerNodeType type)
    {
        // Both nodes keep the other's id, and children stand in the order they are made, which
        // Draw relies on.
        var node = new TriggerNodeData { id = ++lastNode, NodeType = (int)type };
        if (from is null)
            return node;
        from.children.Add(node.id);
        node.parents.Add(from.id);
        return node;
    }
}
