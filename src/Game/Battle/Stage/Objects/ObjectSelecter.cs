using System.Numerics;
using Harbour.Game;
using PB_Datas;

namespace BattleCore;

/// <summary>Picks the units that a buff works on.</summary>
public static class ObjectSelecter
{
    private const int Self = 1, AlliesAround = 2;

    private static List<Entity>? tempResult;

    /// <summary>The list is the same each time: whoever keeps the result copies it.</summary>
    /// <param name="_entitys">Whom to choose from.</param>
    public static List<Entity> SelectObject(SelectObjectData _selectData, Entity _caster, List<Entity> _entitys)
    {
        var chosen = tempResult ??= [];
        chosen.Clear();
        if (_selectData.selectObjectType == Self)
            chosen.Add(_caster);
        else if (_selectData.selectObjectType == AlliesAround)
            AddAllies(chosen, _caster, _entitys, _selectData);
        return chosen;
    }

    /// <summary>The distance lies between two bounds, themselves included.</summary>
    public static bool DistanceTest(Entity _source, Entity _target, float end, float start) =>
        DistanceTest(_source, _target.Object.Position, end, start);

    public static bool DistanceTest(Entity _source, Vector3 _target, float end, float start)
    {
        var distance = Vector3.Distance(_source.Object.Position, _target);
        return distance >= start && distance <= end;
    }

    /// <summary>The units stand to each other as the data asks: side, facing and distance.</summary>
    public static bool RefrenceTest(Entity a, Entity b, SelectObjectData _data)
    {
        if (a == null || b == null)
            return false;
        var isAlly = CampReferenceTester.IsAlly(a as CharacterState, b as CharacterState);
        var isInFront = EntityEx.IsFront(b, a.Object.Position);
        return _data.isFriend switch { 1 => !isAlly, 2 => isAlly, _ => true }
            && _data.directin switch { 1 => isInFront, 2 => !isInFront, _ => true }
            && RefrenceTest(a, b.Object.Position, _data);
    }

    public static bool RefrenceTest(Entity a, Vector3 b, SelectObjectData _data) =>
        _data.distance is not [var end, var start] || DistanceTest(a, b, end, start);

    private static void AddAllies(List<Entity> chosen, Entity caster, List<Entity> entities, SelectObjectData data)
    {
        if (data.radius <= 0)
            return;
        foreach (var other in entities)
        {
            if (chosen.Count >= data.number)
                return;
            if (other != caster && CampReferenceTester.IsAlly(caster as CharacterState, other as CharacterState)
                && DistanceTest(caster, other, data.radius, 0))
                chosen.Add(other);
        }
    }
}
