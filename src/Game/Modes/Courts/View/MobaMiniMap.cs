/*
 * Keeps one icon for each unit that was added and moves it to the unit's place on the map every
 * fifth frame, until OnDead removes it. GetMapPos turns world places into map places and
 * GetWorldPos goes the other way; both rest on the centre and radius found in OnCreated and on the
 * scale and turn that ShowCourt picks for the scene type. While the map is pressed, Look runs
 * every frame and moves the main camera to the place under the finger.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The court from above, with everybody on it. A finger on it looks at that place.</summary>
[PerScene]
public sealed class MobaMiniMap : Component
{
    private const int Frames = 5, OnTop = 100;
    private const uint Blue = 1;

    /// <summary>The camera stands so far before the place that one looks at.</summary>
    private static readonly Vector3 Aside = new(-2, 0, -3.2f);

    public static MobaMiniMap? instance;

    public Sprite map1v1 = null!, map3v3 = null!, mapDragBox = null!, heroHead = null!;

    /// <summary>The court's middle in the world, and how far it reaches.</summary>
    private SceneObject? mapTrans;
    /// <summary>
    /// Radius of the collider on the object "Map". It stays 1 without one, which also keeps the
    /// divisions by it valid.
    /// </summary>
    private float mapSize = 1;

    /// <summary>How large it is drawn: along the lane, and across.</summary>
    private Vector2 mapScale;
    private float mapRotZ;

    private readonly Dictionary<CharacterState, Sprite> mapElements = [];
    private int baseDepth;
    private bool isLooking;

    /// <summary>Shows a unit from now on, until it falls.</summary>
    public void AddMapIconByType(CharacterState cs)
    {
        // A unit that is added twice would otherwise leave its first icon on the map with nothing
        // to move or remove it.
        RemoveMapIcon(cs);
        ShowCourt();
        var icon = new SceneObject("Icon", Object).AddComponent<Sprite>();
        (icon.SpriteName, icon.Kind, icon.Depth) = (GetMapIconNameByState(cs), SpriteKind.Round, baseDepth + 1);
        // Heroes and other units without a case of their own get 34 by 34. The round shape set
        // above is kept for all but towers that are no hero target, which are drawn plain at 18 by
        // 24.
        var size = cs.state switch
        {
            Modestatus.Monster => new Vector2(8),
            Modestatus.Tower => new Vector2(18, 24),
            _ => new Vector2(34),
        };
        (icon.Width, icon.Height) = (size.X, size.Y);
        if (BattleUtil.IsHeroTarget(cs))
            AddFrame(icon, cs);
        else if (cs.state == Modestatus.Tower)
            icon.Kind = SpriteKind.Plain;
        mapElements[cs] = icon;
        cs.OnDead += RemoveMapIcon;
        Place(cs, icon);
    }

    public void RemoveMapIcon(CharacterState cs)
    {
        // Does nothing for a unit without an icon, so it may be called before adding and again on
        // death.
        if (mapElements.Remove(cs, out var icon) && icon != null)
            icon.Object.Destroy();
    }

    /// <summary>Where a place of the world lies on the map.</summary>
    public Vector3 GetMapPos(Vector3 worldPos)
    {
        // Distance from the middle as a share of the radius, then scaled, then turned. With a
        // radius of 50 and the scale 180 by 150, a unit at 25 along X and 25 along Z lies at (90,
        // 75). World height plays no part.
        var way = (worldPos - Middle) / mapSize;
        return Vector3.Transform(new Vector3(way.X * mapScale.X, way.Z * mapScale.Y, 0), Maths.Turn(mapRotZ, Vector3.UnitZ));
    }

    public Vector3 GetWorldPos(Vector3 mapPos)
    {
        // Undoes GetMapPos in reverse order: first the turn, then the scale. Swapped, the two
        // would no longer match where the scale differs between the axes. Height can't be
        // recovered and comes back as 0.
        var way = Vector3.Transform(mapPos, Maths.Turn(-mapRotZ, Vector3.UnitZ));
        return new Vector3(way.X / mapScale.X * mapSize + Middle.X, 0, way.Y / mapScale.Y * mapSize + Middle.Z);
    }

    public static string GetMapIconNameByState(CharacterState cs) => cs.state switch
    {
        Modestatus.Monster => cs.groupIndex == Blue ? "moba_lvbingbing" : "moba_hongbing",
        Modestatus.Tower => cs.groupIndex == Blue ? "moba_lanta" : "moba_hongjia",
        _ => (cs.CharData as HeroData)?.heroSkin?.iconName ?? cs.CharData?.attrNode?.icon_name ?? "",
    };

    protected override void OnCreated()
    {
        instance = this;
        mapTrans = World.Find("Map");
        mapSize = mapTrans.Alive()?.GetComponent<SphereCollider>()?.Radius ?? mapSize;
        mapDragBox.Object.Active = heroHead.Object.Active = false;
        // Icons start above the map's own depth; AddFrame raises this value with each hero other
        // than the own one.
        baseDepth = map1v1.Depth + 1;
        ShowCourt();
    }

    protected override void OnFrame()
    {
        if (isLooking)
            Look();
        if (Time.Frame % Frames != 0)
            return;
        // Units or icons that are gone are skipped here, not taken out of the dictionary.
        foreach (var (unit, icon) in mapElements)
        {
            if (unit != null && icon != null)
                Place(unit, icon);
        }
    }

    private Vector3 Middle => mapTrans.Alive()?.Position ?? Vector3.Zero;

    private void Place(CharacterState unit, Sprite icon) => icon.Object.LocalPosition = GetMapPos(unit.Object.Position);

    private void ShowCourt()
    {
        var isWide = GameLibrary.CheckSceneType(SceneType.MB3);
        (map1v1.Object.Active, map3v3.Object.Active) = (!isWide, isWide);
        (mapScale, mapRotZ) = isWide ? (new Vector2(215), 5) : (new Vector2(180, 150), 0f);
    }

    /// <summary>The own hero lies above all others.</summary>
    private void AddFrame(Sprite icon, CharacterState hero)
    {
        const float wide = 41;
        // Each other hero takes two depths, one for the icon and one for its frame, so overlapping
        // heroes don't mix their layers. With the map at 10, the first gets 13 and 14, the second
        // 15 and 16, and the own hero 110 and 111.
        icon.Depth = hero.IsMainHero ? map1v1.Depth + OnTop : baseDepth += 2;
        var frame = new SceneObject("Frame", icon.Object).AddComponent<Sprite>();
        (frame.SpriteName, frame.Width, frame.Height, frame.Depth) =
            (hero.IsMainHero ? "lvdiankuang" : hero.groupIndex != 0 ? "landiankuang" : "hongdiankuang", wide, wide,
                icon.Depth + 1);
    }

    private void OnPress(bool isDown)
    {
        // Pressing takes the hero from the camera, so that Look can place it; letting go hands the
        // hero back, but only a living one. Otherwise _MainPlayer stays null.
        isLooking = isDown;
        mapDragBox.Object.Active = isDown;
        if (ThirdCamera.instance.Alive() is { } camera)
            camera._MainPlayer = !isDown && CharacterManager.playerCS.Alive() is { isDie: false } hero ? hero.Object : null;
    }

    private void Look()
    {
        var finger = new Vector3(ScreenSpace.ToLocal(Input.Pointer, Object), 0);
        // Half of what the map has left beside the box, so the box stops at the map's edge: a map
        // 200 wide and a box 40 wide allow −80 to 80. The camera follows this limited place, not
        // the finger itself.
        var room = new Vector3((map1v1.Width - mapDragBox.Width) / 2, (map1v1.Height - mapDragBox.Height) / 2, 0);
        finger = Vector3.Clamp(finger, -room, room);
        mapDragBox.Object.LocalPosition = finger;
        // GetWorldPos and Aside both have height 0, so the camera keeps its own. Looking at (10,
        // 0, 5) from a height of 12 puts it at (8, 12, 1.8).
        if (Camera.Main is { } camera)
            camera.Object.Position = GetWorldPos(finger) + Aside + new Vector3(0, camera.Object.Position.Y, 0);
    }
}
