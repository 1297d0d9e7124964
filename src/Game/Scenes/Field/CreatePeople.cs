using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whoever and whatever else is on the shared maps.</summary>
public sealed partial class CreatePeople : Component
{
    public static CreatePeople? instance;

    /// <summary>The city's statues, by the place in the arena that they honour.</summary>
    public OrderedDictionary<int, MajorCityStatue> MajorCityStatueDic = [];
}
