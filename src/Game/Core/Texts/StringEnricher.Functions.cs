/*
 * Turns methods into entries of mFunctions, which Call finds by name and number of arguments.
 * Register accepts only signatures whose types KindOf knows; when a call is filled in, Convert
 * uses Narrow to bring a number into the parameter's type.
 */
using System.Reflection;
using Harbour.Engine;

namespace Harbour.Game;

public sealed partial class StringEnricher
{
    private static string? KindOf(Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Int32 => "Int",
        TypeCode.UInt32 => "UInt",
        TypeCode.Int64 => "Long",
        TypeCode.UInt64 => "ULong",
        TypeCode.Single => "Float",
        TypeCode.Double => "Double",
        TypeCode.Boolean => "Bool",
        TypeCode.String => "String",
        _ => null,
    };

    /// <summary>The number in a parameter's type; fractions are cut.</summary>
    private static object Narrow(double number, Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Int32 => (object)(int)number,
        TypeCode.UInt32 => (uint)number,
        TypeCode.Int64 => (long)number,
        TypeCode.UInt64 => (ulong)number,
        TypeCode.Single => (float)number,
        _ => number,
    };

    private bool Register(string name, object? target, MethodInfo method)
    {
        if (method.IsGenericMethod)
            return Refuse("[StringEnricher] Generic method is not supported !");
        if (method.ReturnType != typeof(string))
            return Refuse($"[StringEnricher] Function '{name}' should return a string !");

        var types = Array.ConvertAll(method.GetParameters(), static p => p.ParameterType);
        var hasArray = types.Length > 0 && types[^1].IsArray;
        // From here on the element type stands for the array; Call builds the array from the
        // arguments left over.
        if (hasArray)
            types[^1] = types[^1].GetElementType()!;
        // An array still found here stands before the end or is itself the element of one.
        if (Array.Exists(types, static t => t.IsArray))
            return Refuse("array can only be the last param");
        if (Array.Find(types, static t => KindOf(t) is null) is { } other)
            return Refuse("type not supportted : " + other.Name);

        // f(int, string) gets "f:2", f(int, string[]) gets "f:2+". FindFunction tries the exact
        // count first, then the "+" keys from count + 1 down, since the array may stay empty.
        var key = $"{name}:{types.Length}{(hasArray ? "+" : "")}";
        // The first function under a key stays. Types aren't part of the key, so f(int) and
        // f(string) collide.
        if (!mFunctions.TryAdd(key, new FunctionData(target, method, types, hasArray)))
            Log.Error("method with same name, param amount but different para type is not supportted");
        return true;

        static bool Refuse(string reason)
        {
            Log.Error(reason);
            return false;
        }
    }

    /// <summary>A function with the types of its parameters; for an array at the end that of its elements.</summary>
    private sealed record FunctionData(object? Target, MethodInfo Method, Type[] Types, bool HasArray);
}
