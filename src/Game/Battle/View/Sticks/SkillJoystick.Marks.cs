/*
 * Draws a skill's reach and strike shape on the ground under the hero. A press runs
 * CreateElements, which lays down the outer ring and one inner shape; UpdateElements then moves or
 * turns that shape each late frame while the button is held, and the release calls HideElements.
 * Marks hang in a holder below the hero and are found there by name, so they are made once and
 * then only switched on and off. OnAttackPress uses the same ring for plain blows, without an
 * inner shape.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The marks on the ground: how far a skill reaches, and what it will strike.
public partial class SkillJoystick
{
    private const string path = "Effect/Prefabs/Hero_skillarea/";
    private const string HolderName = "SkillArea";

    private static readonly Colour blue = Colour.FromBytes(8, 78, 255, 190), red = Colour.FromBytes(255, 0, 0, 160);

    /// <summary>The mark of each element.</summary>
    private static readonly string[] allElementPath =
        ["quan_hero", "quan_hero_out", "chang_hero", "chaochang_hero", "shan_hero_60", "shan_hero_90", "shan_hero_120", "shan_hero_180"];

    /// <summary>
    /// Indexed by SKillAreaElement, so allElementPath must keep the order of that enum. None is 8,
    /// one past the end, and has to be ruled out before indexing.
    /// </summary>
    private readonly SceneObject?[] allElementTrans = new SceneObject?[allElementPath.Length];
    private SceneObject? elementParent;
    private float lastAttackDist;
    private bool isRed;

    /// <summary>What lies on the ground while the player aims.</summary>
    public enum SKillAreaElement { OuterCircle, InnerCircle, Cube, CubeLong, Sector60, Sector90, Sector120, Sector180, None }

    /// <summary>The mark that shows what a skill strikes: effects take their direction from it.</summary>
    public SceneObject? SkillJoystickElement(SkillNode skillNode) =>
        InnerOf(skillNode.rangenValue) is var inner and not SKillAreaElement.None ? allElementTrans[(int)inner].Alive() : null;

    /// <summary>Shows how far plain blows reach, or no longer.</summary>
    public void OnAttackPress(bool isPress)
    {
        var reach = isPress ? skillNode?.rangenValue?.outerRadius ?? 0 : 0;
        // ForceHideAllAttack resets the stored reach to 0, so a press without any reach also ends
        // here while no ring is shown.
        if (isPress && lastAttackDist == reach)
            return;
        lastAttackDist = reach;
        if (!isPress)
        {
            ForceHideAllAttack();
            return;
        }

        hero = CharacterManager.playerCS.Alive();
        FindHolder();
        Show(SKillAreaElement.OuterCircle, new Vector2(2 * reach));
    }

    public void ForceHideAllAttack()
    {
        lastAttackDist = 0;
        if (allElementTrans[(int)SKillAreaElement.OuterCircle] is { } ring && ring != null)
            ring.Active = false;
    }

    /// <summary>
    /// The cast drops any fraction of the angle. An angle without a prefab gives None, and then
    /// only the ring is drawn.
    /// </summary>
    private static SKillAreaElement InnerOf(RangenValue? range) => range switch
    {
        { type: RangenType.OuterCircle_InnerCube } => SKillAreaElement.Cube,
        { type: RangenType.OuterCircle_InnerCircle } => SKillAreaElement.InnerCircle,
        { type: RangenType.InnerCube } => SKillAreaElement.CubeLong,
        { type: RangenType.OuterCircle_InnerSector } => (int)range.angle switch
        {
            60 => SKillAreaElement.Sector60,
            90 => SKillAreaElement.Sector90,
            120 => SKillAreaElement.Sector120,
            180 => SKillAreaElement.Sector180,
            _ => SKillAreaElement.None,
        },
        _ => SKillAreaElement.None,
    };

    private void CreateElements()
    {
        if (hero == null || skillNode?.rangenValue is not { } range)
            return;
        FindHolder();
        if (range.type != RangenType.InnerCube)
            Show(SKillAreaElement.OuterCircle, new Vector2(2 * range.outerRadius));
        var inner = InnerOf(range);
        if (inner == SKillAreaElement.None)
            return;
        // Circles are scaled by their diameter, cones by their radius; null leaves the long lane
        // at its prefab's own size.
        Show(inner, inner switch
        {
            SKillAreaElement.InnerCircle => new Vector2(2 * range.innerRadius),
            SKillAreaElement.Cube => new Vector2(range.width, range.length),
            SKillAreaElement.CubeLong => null,
            _ => new Vector2(range.outerRadius),
        });
        // Has to follow Show, which resets position and rotation.
        UpdateElements();
    }

    /// <summary>The circle lies where the knob says; lanes and cones turn there.</summary>
    private void UpdateElements()
    {
        var inner = InnerOf(skillNode?.rangenValue);
        if (inner == SKillAreaElement.None || hero == null || allElementTrans[(int)inner] is not { } mark || mark == null)
            return;
        var way = ToGround(lean);
        if (inner == SKillAreaElement.InnerCircle)
        {
            // A lean of 0.5 with an outer radius of 6 puts the circle 3 from the hero.
            mark.Position = hero.Object.Position + way * skillNode!.rangenValue.outerRadius;
            return;
        }

        // Before any drag a centred knob means straight ahead. After one, a knob back in the
        // centre gives no direction, and the mark keeps its last.
        if (way == Vector3.Zero && !joystickMoved)
            way = hero.Object.Forward with { Y = 0 };
        if (way != Vector3.Zero)
            mark.Rotation = Maths.LookRotation(way, Vector3.UnitY);
    }

    private void FindHolder()
    {
        if (hero == null)
            return;
        elementParent = hero.Object.Find(HolderName) ?? new SceneObject(HolderName, hero.Object);
    }

    /// <summary>Lays a mark down; its size in paces stays the same however large the hero is.</summary>
    private void Show(SKillAreaElement element, Vector2? size)
    {
        if (elementParent == null || hero == null)
            return;
        var name = element.ToString();
        var mark = elementParent.Find(name) ?? Resource.CreatPrefabs(allElementPath[(int)element], elementParent, Vector3.Zero, path);
        allElementTrans[(int)element] = mark;
        if (mark == null)
            return;
        mark.Name = name;
        (mark.LocalPosition, mark.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        // Undoes the scale inherited from the hero: with changeScale 1 and a hero scaled to 2, a
        // size of 12 becomes 6 locally, which is 12 again in the world. The lower bound avoids
        // dividing by zero.
        var paces = size * (hero.changeScale / Math.Max(0.01f, hero.Object.LocalScale.X));
        mark.LocalScale = paces is { } flat ? new Vector3(flat.X, 0, flat.Y) : Vector3.One;
        Tint(mark);
        mark.Active = true;
    }

    private void HideElements()
    {
        if (elementParent == null)
            return;
        // Goes by the holder's children, so the ring of plain blows vanishes too.
        foreach (var mark in elementParent.Children)
            mark.Active = false;
    }

    /// <summary>Blue while the skill will go off, red while letting go takes it back.</summary>
    private void SetElementState(bool normal)
    {
        // Being equal to its opposite means the colour already fits; a dragged knob calls this
        // every frame.
        if (isRed != normal)
            return;
        isRed = !normal;
        if (bigSprite != null)
            bigSprite.SpriteName = normal ? blueSprite : redSprite;
        if (elementParent == null)
            return;
        foreach (var mark in elementParent.Children)
            Tint(mark);
    }

    private void Tint(SceneObject mark)
    {
        // Show tints a mark before switching it on, so the search must include inactive objects.
        if (mark.GetComponentBelow<EffectPlayer>(withInactive: true) is { } look)
            look.Tint = isRed ? red : blue;
    }
}
