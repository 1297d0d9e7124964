/*
 * Changes one member of the target, found by reflection, as a config row of name, value and
 * optional times says. Cast splits the row, keeps the old value and writes the new one; CDTimer
 * then repeats the write or puts the old value back. Formulas go through Expression, whose lookup
 * reads both agents with the same Find.
 */
using System.Globalization;
using System.Reflection;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Changes a number of its target: "attack|$attack*2|10" doubles the caster's attack for the target and puts the old one back
/// after ten seconds; "currentHp|currentHp-5|10*2" works out the value anew every ten seconds, five times.
/// </summary>
public sealed class ChangeValueEffect(SkillEffectNode row)
{
    public void Cast(BattleAgent target, BattleAgent caster)
    {
        if (row.config.Split('|') is not [var name, var value, .. var times])
        {
            GameDebug.LogError("CONFIG ERROR: effect param count less than 2", DebugLevel.Exception);
            return;
        }

        var (last, repeat) = times is [var time, ..] ? TimesOf(time) : (0, 0);
        // Must be read before Apply, or the timer would put back the changed value. The times are
        // parsed earlier still, so a malformed number throws before the target is touched.
        var old = GetProperValue(target, name);
        Apply();
        // Without times both numbers are 0 and the change stays. "10*2" hands the timer 10 and 10
        // / 2 = 5, in whole-number division.
        if (repeat > 0 && last < 1)
            GameDebug.LogError("CONFIG ERROR: last time should be more than 0", DebugLevel.Exception);
        else if (repeat > 0)
            CDTimer.GetInstance().AddCD(last, (_, _) => Apply(), last / repeat);
        else if (last > 0)
            CDTimer.GetInstance().AddCD(last, (_, _) => ChangeProperValue(target, name, old));

        // Each run reads the members anew: currentHp-5 at 100 writes 95, then 90. Behind a # the
        // rest is taken as text, not as a formula.
        void Apply() => ChangeProperValue(target, name,
            value.StartsWith('#') ? value[1..] : CalculateExpression(value, target, caster));
    }

    /// <summary>
    /// A name that Find doesn't know is logged and counts as 0, because Convert.ToSingle turns null
    /// into 0.
    /// </summary>
    public static float CalculateExpression(string text, BattleAgent target, BattleAgent caster) => new Expression(
        text, word => Convert.ToSingle(word.StartsWith('$') ? GetProperValue(caster, word[1..]) : GetProperValue(target, word),
            CultureInfo.InvariantCulture)).Calculate();

    private static (int Last, int Repeat) TimesOf(string text)
    {
        var numbers = Array.ConvertAll(text.Split('*'), static part => int.Parse(part, CultureInfo.InvariantCulture));
        return (numbers[0], numbers.Length > 1 ? numbers[1] : 0);
    }

    private static object? GetProperValue(BattleAgent agent, string name) => Find(agent, name) switch
    {
        PropertyInfo property => property.GetValue(agent),
        FieldInfo field => field.GetValue(agent),
        _ => null,
    };

    private static void ChangeProperValue(BattleAgent agent, string name, object? value)
    {
        // The value is converted to the member's own type; a float for an int member rounds to the
        // nearest, halves to even, so 2.5 becomes 2.
        switch (Find(agent, name))
        {
            case PropertyInfo property: property.SetValue(agent,
                Convert.ChangeType(value, property.PropertyType, CultureInfo.InvariantCulture)); break;
            case FieldInfo field: field.SetValue(agent,
                Convert.ChangeType(value, field.FieldType, CultureInfo.InvariantCulture)); break;
        }
    }

    private static MemberInfo? Find(BattleAgent agent, string name)
    {
        var type = agent.GetType();
        var found = (MemberInfo?)type.GetProperty(name) ?? type.GetField(name);
        if (found is null)
            GameDebug.LogError($"CONFIG ERROR: There is no property or field [ {name} ] in class >{type.Name}",
                DebugLevel.Exception);
        return found;
    }
}
