using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The player on the shared maps.
public sealed partial class CharacterManager
{
    /// <summary>Rows of a hero's attributes follow the hero's number, one a grade.</summary>
    private const int FirstGrade = 1;

    /// <summary>Puts the player's main hero into a town: in the place of the hero who walks there, else at its entrance.</summary>
    public CharacterState? CreateTownPlayer()
    {
        if (SceneBaseManager.instance.Alive() is SceneField field)
            return field.CreateWanderer();
        var hero = QvDataNodeTable<HeroAttrNode>.GetSingleton().FindDataByType(GameLibrary.mainPlayer + FirstGrade);
        if (Resource.CreateCharacter(hero, Object, Vector3.Zero, -99) is not { } unit)
            return null;
        var ground = World.FindComponent<PlaceRenderer>();
        if (player is { } before)
        {
            var walker = playerCS!.pm.Alive()?.Walker ?? before;
            (unit.Position, unit.Angles) = (walker.Position, walker.Angles);
            before.Destroy();
        }
        else
        {
            var start = ground.Alive()?.Place.Alive()?.Spots.FirstOrDefault(s => s.Name == "start") ?? default;
            (unit.Position, unit.Angles) = (start.Position, new Vector3(0, start.Turn, 0));
        }

        unit.Tag = "Player";
        if (BattleUtil.AddMoveComponents(unit, hero!.modelNode, false) is not { } cs)
            return null;
        cs.moveSpeed = cs.moveInitSpeed = hero.movement_speed;
        cs.pm!.nav.Avoidance = Avoidance.None;
        playerCS = cs;
        unit.GetOrAddComponent<SetMainHeroName>();
        Object.GetOrAddComponent<JoystickMove>();
        Object.GetOrAddComponent<TaskAutoTraceManager>();
        ground.Alive()?.Object.GetOrAddComponent<GroundWalk>();
        if (ThirdCamera.instance.Alive() is { } camera)
        {
            camera._MainPlayer = unit;
            camera.Jump();
        }

        return playerCS;
    }
}
