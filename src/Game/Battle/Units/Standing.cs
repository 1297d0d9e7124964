/*
 * A null unit, or one for which Alive() gives null, isn't standing.
 */
using System.Diagnostics.CodeAnalysis;
using Harbour.Engine;

namespace Harbour.Game;

public static class Standing
{
    /// <summary>Is there, and hasn't fallen.</summary>
    public static bool IsStanding([NotNullWhen(true)] this CharacterState? unit) => unit.Alive() is { isDie: false };
}
