using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The player on the shared maps.
public sealed partial class CharacterManager
{
    /// <summary>The outfit in which the hero walks there.</summary>
    private long townSkin;

    /// <summary>
    /// Puts the player's main hero onto the map, with pet and mount: in the place of the hero who walks there, else where the
    /// server says.
    /// </summary>
    public CharacterState? CreateTownPlayer()
    {
        var made = SceneBaseManager.instance.Alive() is SceneField field ? field.CreateWanderer() : CreateTownsman();
        if (made.Alive() is not { } unit)
            return null;
        unit.CreatePet(PetModel.Instance.mainPetID, PetModel.Instance.mainPetName);
        if (MountAndPetNodeData.Instance.goMountID is > 0 and var mount)
            unit.pm.Alive()?.Ride(true, mount, false);
        return unit;
    }

    /// <summary>
    /// The records of the heroes come after the town: whoever walks there otherwise dressed than his record says changes.
    /// </summary>
    public void DressTownPlayer()
    {
        if (GameLibrary.IsMajorScene() && player != null
            && playerData.GetInstance().GetHeroDataByID(GameLibrary.mainPlayer) is { } hero && hero.skinId != townSkin)
            CreateTownPlayer();
    }

    private CharacterState? CreateTownsman()
    {
        var hero = playerData.GetInstance().FindOrNewHeroDataById(GameLibrary.mainPlayer);
        if (Resource.CreatePlayerCharacter(hero, Object) is not { } unit)
            return null;
        var ground = World.FindComponent<PlaceRenderer>();
        if (player is { } before)
        {
            var walker = playerCS!.pm.Alive()?.Walker ?? before;
            (unit.Position, unit.Angles) = (walker.Position, walker.Angles);
            before.Destroy();
        }
        else if (StoryWay.PlaceBeside(StoryWay.Awaiting) is { } place)
        {
            (unit.Position, unit.Angles) = (CreatePeople.OnGround(place.At), new Vector3(0, place.Turn, 0));
        }
        else
        {
            var turn = ground.Alive()?.Place.Alive()?.Spots.FirstOrDefault(s => s.Name == "start").Turn ?? 0;
            (unit.Position, unit.Angles) = (CreatePeople.OnGround(playerData.GetInstance().selfData.GetPos()),
                new Vector3(0, turn + 180, 0)); // with their back to the town, and their face to the player
        }

        unit.Tag = "Player";
        if (BattleUtil.AddMoveComponents(unit, BattleUtil.GetModelNode(hero), false) is not { } cs)
            return null;
        (hero.state, hero.groupIndex, townSkin) = (Modestatus.Player, 1, hero.skinId);
        cs.InitData(hero);
        cs.BattleStateMessageFun(BattleStateMessage.BattleStateMessageKey.messageEnterIdle);
        cs.pm!.nav.Avoidance = Avoidance.None;
        playerCS = cs;
        unit.GetComponent<ModelRenderer>().Alive()?.HasHandsFree = true; // nobody walks about among friends with a weapon in their hand, so none is gone as they talk
        unit.GetOrAddComponent<SetMainHeroName>();
        TownBells.HangUp();
        Object.GetOrAddComponent<JoystickMove>();
        Object.GetOrAddComponent<TaskAutoTraceManager>();
        ground.Alive()?.Object.GetOrAddComponent<GroundWalk>();
        if (ThirdCamera.instance.Alive() is { } camera)
        {
            camera._MainPlayer = unit;
            camera.Jump();
            camera.Cut();
        }

        return playerCS;
    }
}
