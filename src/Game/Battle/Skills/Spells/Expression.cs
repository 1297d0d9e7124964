/*
 * Evaluates a formula by recursive descent while it reads it: Sum calls Product, Product calls
 * Operand, and a bracket leads from Operand back to Sum. They share the position at, which only
 * moves forward, so an instance is good for one Calculate.
 */
using System.Globalization;

namespace Harbour.Game;

/// <summary>Works out "(attack + $attack) * 2": bare names are the target's, those behind a $ the caster's.</summary>
public sealed class Expression(string text, Func<string, float> valueOf)
{
    private readonly string text = string.Concat(text.Where(static c => !char.IsWhiteSpace(c)));
    private int at;

    public float Calculate() => Sum();

    private float Sum()
    {
        var value = Product();
        // Works from left to right, so 10-3-2 is 5. Product has already taken any * or /, which
        // makes 2+3*4 come to 14.
        while (at < text.Length && text[at] is '+' or '-')
            value = text[at++] == '+' ? value + Product() : value - Product();
        return value;
    }

    private float Product()
    {
        var value = Operand();
        while (at < text.Length && text[at] is '*' or '/')
            value = text[at++] == '*' ? value * Operand() : value / Operand();
        return value;
    }

    private float Operand()
    {
        if (at < text.Length && text[at] == '(')
        {
            at++;
            var inner = Sum();
            at++; // the other bracket
            return inner;
        }

        var from = at;
        while (at < text.Length && "+-*/()".IndexOf(text[at]) < 0)
            at++;
        var word = text[from..at];
        // A word that starts with a digit or a point is a number; others go to valueOf with their
        // $ still on.
        return word.Length > 0 && (char.IsAsciiDigit(word[0]) || word[0] == '.') ? float.Parse(word, CultureInfo.InvariantCulture)
            : valueOf(word);
    }
}
