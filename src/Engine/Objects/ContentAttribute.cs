namespace Harbour.Engine;

/// <summary>
/// Lets content set this field or property although it isn't a public field; on a plain class: lets fields hold it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class ContentAttribute : Attribute;

/// <summary>Keeps a public field out of templates and copies.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotContentAttribute : Attribute;

/// <summary>Runs a component's fixed step, frame and late frame before (negative) or after (positive) the others'.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StageOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
