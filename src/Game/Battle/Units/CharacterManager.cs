using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's side of the world: whom the player controls, and how commands reach them.</summary>
public sealed partial class CharacterManager : Component
{
    /// <summary>Rows of a hero's attributes follow the hero's number, one a grade.</summary>
    private const int FirstGrade = 1;

    public static CharacterManager? instance;

    /// <summary>The unit that the player controls.</summary>
    public static CharacterState? playerCS;

    public static SceneObject? player => playerCS.Alive()?.Object;

    public static bool PlayerAlive => playerCS.Alive() is { isDie: false };

    public static CharacterManager GetOrCreate() => instance.Alive() ?? new SceneObject("Character").AddComponent<CharacterManager>();

    /// <summary>Before a long way the hero gets on the mount that the player has chosen.</summary>
    public static void CheckPlayerCanRide()
    {
        if (playerCS.Alive()?.pm is not { isRiding: false } motion || MountAndPetNodeData.Instance.currentMountID is not (> 0 and var mount) || !motion.CanRide())
            return;
        ClientSendDataMgr.GetSingle().GetPetSend().SendChangeMountOrPetState(C2SMessageType.ActiveWait, 2, mount, 1);
        motion.Ride(true, mount, false, null);
    }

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

    /// <summary>A step of the player's unit: a direction, or a place in auto mode.</summary>
    public void PlayerMove(Vector3 v)
    {
        if (PlayerAlive)
            playerCS!.pm?.Move(v, false);
    }

    public void PlayerStop()
    {
        if (PlayerAlive)
            playerCS!.pm?.Stop(true);
    }

    /// <summary>Says something over the player's unit.</summary>
    public void ShowTip(string str) => Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [str]);

    protected override void OnCreated() => instance = this;
}
