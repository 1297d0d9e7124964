using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Harbour.Engine;

/// <summary>Calls operations by their name, private ones too, resolved once per class.</summary>
public static class Operations
{
    private const BindingFlags Any =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<(Type Type, string Name, bool HasArgument), Operation?> Known = new();

    /// <summary>Calls the operation on every component of the object that has it.</summary>
    public static void Send(SceneObject target, string name, object? argument = null)
    {
        if (target.Components.Count == 0)
            return;
        foreach (var component in target.Components.ToArray())
        {
            if (!component.Destroyed)
                Invoke(component, name, argument, out _);
        }
    }

    /// <summary>True when the component has the operation. What it throws is logged.</summary>
    public static bool Invoke(object target, string name, object? argument, out object? result)
    {
        result = null;
        if (Find(target.GetType(), name, argument is not null) is not { } operation)
            return false;
        try
        {
            result = operation.Call(target, argument);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        return true;
    }

    public static bool Has(Type type, string name) => Find(type, name, hasArgument: false) is not null;

    /// <summary>Turns a value into what a parameter or property of that type takes.</summary>
    internal static object? Fit(object? value, Type wanted)
    {
        if (value is null)
            return wanted.IsValueType ? Activator.CreateInstance(wanted) : null;
        if (wanted.IsInstanceOfType(value) || value is not IConvertible)
            return value;
        return wanted.IsEnum ? Enum.ToObject(wanted, value) : Convert.ChangeType(value, wanted, CultureInfo.InvariantCulture);
    }

    /// <summary>Of two forms the one that takes what is given; a single one always.</summary>
    private static Operation? Find(Type type, string name, bool hasArgument) =>
        Known.GetOrAdd((type, name, hasArgument), static key =>
    {
        for (var at = key.Type; at is not null && at != typeof(object); at = at.BaseType)
        {
            var found = at.GetMethods(Any).Where(m => m.Name == key.Name && m.GetParameters().Length < 2 && !m.IsGenericMethod)
                .OrderByDescending(m => m.GetParameters().Length == (key.HasArgument ? 1 : 0)).FirstOrDefault();
            if (found is not null)
                return new Operation(found);
        }

        return null;
    });

    private sealed class Operation(MethodInfo method)
    {
        private readonly MethodInvoker invoker = MethodInvoker.Create(method);
        private readonly Type? wanted = method.GetParameters().FirstOrDefault()?.ParameterType;

        public object? Call(object target, object? argument) =>
            wanted is null ? invoker.Invoke(target) : invoker.Invoke(target, Fit(argument, wanted));
    }
}
