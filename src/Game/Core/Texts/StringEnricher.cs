using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Fills the placeholders of a text: "[@$name]" takes a value by its name, "[@GetItemName(param1)]" calls a function, and
/// placeholders may stand in each other. The owner says what names and functions there are. What was filled in is only ever
/// text: a player's name that looks like a placeholder, a variable or a call stays what it is, and labels read no marks in
/// the values of variables. What functions return may carry marks.
/// </summary>
public sealed partial class StringEnricher
{
    private const string EmptyChars = " \t\n\r";

    /// <summary>Values that were filled in stand in the text as their number between these two, until the end.</summary>
    private const char ValueStart = '\uFFFF';
    private const char ValueEnd = '\uFFFE';

    /// <summary>Tells the number that an argument stands for, or NaN. Without it arguments are numbers themselves.</summary>
    public CalculateDelegate? calculator;

    private readonly List<StringGetterDelegate> mVariableStringGetters = [];
    private readonly Dictionary<string, FunctionData> mFunctions = [];
    private readonly List<string> values = [];

    /// <summary>The value of a variable; null when the name isn't known here.</summary>
    public delegate string? StringGetterDelegate(string name);

    public delegate double CalculateDelegate(string statement);

    /// <summary>Adds a source of values; the first added is asked first.</summary>
    public bool RegisterStringGetter(StringGetterDelegate? getter)
    {
        if (getter is null || mVariableStringGetters.Contains(getter))
            return false;
        mVariableStringGetters.Add(getter);
        return true;
    }

    public bool UnregisterStringGetter(StringGetterDelegate? getter) =>
        getter is not null && mVariableStringGetters.Remove(getter);

    /// <summary>
    /// Adds a function by its name. It returns a text and takes numbers, booleans and texts; its last parameter may be an array.
    /// </summary>
    public bool RegisterFunction(string name, Delegate? function)
    {
        if (!string.IsNullOrEmpty(name) && function is not null)
            return Register(name, function.Target, function.Method);
        Log.Error("[StringEnricher] Invalid parameters !");
        return false;
    }

    /// <summary>Adds a function under its own name.</summary>
    public bool RegisterFunction(Delegate? function) => RegisterFunction(function?.Method.Name ?? "", function);

    /// <summary>Adds every public static function of a class.</summary>
    public void RegisterFunctions(Type type)
    {
        foreach (var method in type.GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly))
            Register(method.Name, null, method);
    }

    /// <summary>The text with all placeholders filled, the innermost first.</summary>
    /// <exception cref="FormatException">A placeholder is malformed.</exception>
    public string EnrichString(string text)
    {
        var known = values.Count;
        try
        {
            text = text.Replace(ValueStart.ToString(), "", StringComparison.Ordinal);
            while (Placeholder().IsMatch(text))
                text = Placeholder().Replace(text, match => Keep(GetString(match.Value[2..^1])));
            return Plain(text);
        }
        finally
        {
            values.RemoveRange(known, values.Count - known);
        }
    }

    /// <summary>The value of what stands inside a placeholder; null when it has none.</summary>
    /// <exception cref="FormatException">It is malformed.</exception>
    public string? GetString(string? statement)
    {
        if (string.IsNullOrEmpty(statement))
            return null;
        var start = 0;
        while (start < statement.Length && EmptyChars.Contains(statement[start]))
            start++;
        var end = start;
        while (end < statement.Length && !EmptyChars.Contains(statement[end]) && statement[end] is not ('(' or ')' or ','))
            end++;
        var next = statement.AsSpan(end).TrimStart(EmptyChars);
        if (end == start)
            throw Unexpected(next.IsEmpty ? ' ' : next[0], end);

        var segment = statement[start..end];
        if (!next.IsEmpty && next[0] == '(')
            return Call(segment, ArgumentsOf(statement, end + 1), statement);
        return segment[0] == '$' ? ValueOf(Plain(segment[1..])) + Plain(statement[end..]) : Plain(statement);
    }

    [GeneratedRegex(@"\[@((?!\[@).)+?]")]
    private static partial Regex Placeholder();

    [GeneratedRegex("\uFFFF([0-9]+)\uFFFE")]
    private static partial Regex KeptValue();

    private static FormatException Unexpected(char c, int index) => new($"unexpected char '{c}', at index : {index}");

    /// <summary>The arguments between the bracket before <paramref name="start"/> and the one that closes it.</summary>
    private static List<string> ArgumentsOf(string statement, int start)
    {
        var arguments = new List<string>();
        var (quoted, escaped, depth) = (false, false, 0);
        for (var i = start; i < statement.Length; i++)
        {
            var c = statement[i];
            if (c == '"' && !escaped)
                quoted = !quoted;
            escaped = c == '\\' && !escaped;
            if (quoted)
                continue;
            if (c == '(')
                depth++;
            else if (c == ')' && depth > 0)
                depth--;
            else if (depth == 0 && c is ',' or ')')
            {
                var argument = statement[start..i];
                var isBlank = argument.AsSpan().Trim(EmptyChars).IsEmpty;
                if (isBlank && (c == ',' || arguments.Count > 0))
                    throw Unexpected(c, i);
                if (!isBlank)
                    arguments.Add(argument);
                if (c == ')')
                    return arguments;
                start = i + 1;
            }
        }

        throw new FormatException("Statement not finished !");
    }

    private string Keep(string? value)
    {
        if (string.IsNullOrEmpty(value))
            return "";
        values.Add(value);
        return $"{ValueStart}{values.Count - 1}{ValueEnd}";
    }

    /// <summary>The text with the values that were filled in.</summary>
    private string Plain(string text) => text.Contains(ValueStart)
        ? KeptValue().Replace(text, match => values[int.Parse(match.Groups[1].ValueSpan, CultureInfo.InvariantCulture)])
        : text;

    private string ValueOf(string name)
    {
        foreach (var getter in mVariableStringGetters)
        {
            if (getter(name) is { } value)
                return Label.Escape(value);
        }

        Log.Error($"Cannot find string value of '{name}' !");
        return name;
    }

    private string? Call(string name, List<string> arguments, string statement)
    {
        if (FindFunction(name, arguments.Count) is not { } function)
        {
            Log.Error("cannot find matched command : " + Plain(statement));
            return null;
        }

        var fixedCount = function.Types.Length - (function.HasArray ? 1 : 0);
        var converted = new object?[function.Types.Length];
        for (var i = 0; i < fixedCount; i++)
        {
            if (!Convert(arguments[i], function.Types[i], out converted[i]))
                return null;
        }

        if (function.HasArray)
        {
            var type = function.Types[^1];
            var rest = Array.CreateInstance(type, arguments.Count - fixedCount);
            for (var i = 0; i < rest.Length; i++)
            {
                if (!Convert(arguments[fixedCount + i], type, out var item))
                    return null;
                rest.SetValue(item, i);
            }

            converted[^1] = rest;
        }

        return (string?)function.Method.Invoke(function.Target, BindingFlags.DoNotWrapExceptions, null, converted, null);
    }

    /// <summary>The function with so many parameters, else the one whose array takes the fewest of the arguments.</summary>
    private FunctionData? FindFunction(string name, int count)
    {
        if (mFunctions.TryGetValue($"{name}:{count}", out var function))
            return function;
        for (var parameters = count + 1; parameters > 0; parameters--)
        {
            if (mFunctions.TryGetValue($"{name}:{parameters}+", out function))
                return function;
        }

        return null;
    }

    private bool Convert(string argument, Type type, out object? value)
    {
        value = null;
        if (type == typeof(string))
        {
            value = GetString(argument) ?? "";
            return true;
        }

        var text = Plain(argument);
        if (type == typeof(bool) && bool.TryParse(text, out var flag))
            value = flag;
        else if (type != typeof(bool) && NumberOf(text) is var number && !double.IsNaN(number))
            value = Narrow(number, type);
        if (value is null)
            Log.Error($"fail to parse '{text}' into {KindOf(type)}");
        return value is not null;
    }

    private double NumberOf(string text)
    {
        if (calculator is not null)
            return calculator(text);
        return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : double.NaN;
    }
}
