using BattleCore;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Tests a unit against a row of conditions. Only life, kind, identity and country count; the other columns match anybody.
/// </summary>
public static class ConditionsTester
{
    private const int Living = 1;
    private const int Dead = 2;

    public static bool ConditionTest(Character? _pEntity, int _id) =>
        _id != 0 && _pEntity != null && DatasManager.Instance.GetData<ConditionsData>(_id) is { } data
        && DeathTest(_pEntity, data) && IdentityTypeTest(data) && ActorTypeTest(_pEntity, data) && CountryTest(data);

    public static bool DeathTest(Character _entity, ConditionsData data) => data.isDie switch
    {
        Living => !_entity.IsDead(),
        Dead => _entity.IsDead(),
        _ => true,
    };

    public static bool ActorTypeTest(Character _entity, ConditionsData data) =>
        data.actorType.Count == 0 || data.actorType.Contains((int)_entity.GetCfgActorType());

    /// <summary>No unit has an identity, so a row that asks for one matches none.</summary>
    public static bool IdentityTypeTest(ConditionsData data) => data.identityType.Count == 0;

    /// <summary>No unit has a country, so a row that asks for one matches none.</summary>
    public static bool CountryTest(ConditionsData data) => data.countryType.Count == 0;
}
