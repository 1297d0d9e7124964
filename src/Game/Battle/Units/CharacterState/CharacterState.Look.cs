using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What one sees of the unit besides its movements: how it leans, what shines on its body, and its pet.
public sealed partial class CharacterState
{
    /// <summary>The pet that is out; none at first.</summary>
    public SceneObject? pet;

    /// <summary>What shines on parts of the body.</summary>
    private readonly Dictionary<RolePart, SceneObject> mPartEffect = [];

    /// <summary>The how manieth of a battle they are: each goes about things in a way of their own (<see cref="Knack"/>).</summary>
    [NotContent] public int Nth;

    public ModelRenderer[] GetSkins() => skins;

    /// <summary>One sees them turned over that way, so high above their place, until the next call; for the rules they stand.</summary>
    /// <param name="way">To which side.</param>
    /// <param name="turns">A quarter lies on the ground; 0 stands.</param>
    internal void Lean(Vector3 way, float turns, float high = 0) => Roll(way, turns, 0, high);

    /// <summary>The same in the air, or in the ground: turned around their own middle.</summary>
    /// <param name="turns">A whole one stands upright.</param>
    internal void Pose(Vector3 way, float turns, float high) => Roll(way, turns, ThirdCamera.HeightOf(Object) / 2, high);

    /// <summary>Colours them in the next picture.</summary>
    internal void Dye(Vector3 colour, float share)
    {
        foreach (var skin in skins)
            skin.Alive()?.Dye(colour, share);
    }

    /// <summary>They have just been put elsewhere: one sees them leap there.</summary>
    /// <param name="seconds">Until they land, if something else lands with them: a wound comes when and where one sees it.</param>
    internal void HopFrom(Vector3 from, float? seconds = null)
    {
        foreach (var skin in skins)
            skin.Alive()?.Hop(from, seconds);
    }

    /// <summary>Is there now, and seen to leap there.</summary>
    internal void HopTo(Vector3 place)
    {
        var from = Object.Position;
        pm!.FastMove(BattleUtil.Flat(place - from), false);
        HopFrom(from);
        Rolling.Dust(Object.Position);
    }

    /// <summary>What arms, legs and face do, over whatever the body is at. Without a name they come back to it.</summary>
    internal void Gesture(string? how)
    {
        foreach (var skin in skins)
        {
            if (how == null)
                skin.Alive()?.StopActing();
            else
                skin.Alive()?.Act(how);
        }
    }

    /// <summary>They have come down on their feet, or somebody has shoved them: their knees give, and they need a hop more to stand.</summary>
    /// <param name="way">Where to that takes them.</param>
    internal void Stumble(Vector3 way)
    {
        const float far = 0.3f, halt = 0.03f, up = 0.1f;
        foreach (var skin in skins)
            skin.Alive()?.Shake(way.LengthSquared() > 0.01f ? Vector3.Normalize(way) * far : Object.Forward * far, halt, up);
    }

    /// <summary>They are about to be gone: one sees them grow small, not vanish.</summary>
    internal void Leave(float seconds)
    {
        foreach (var skin in skins)
            skin.Alive()?.Sink(seconds);
    }

    private void Roll(Vector3 way, float turns, float middle, float high)
    {
        foreach (var skin in skins)
            skin.Alive()?.Roll(way, turns, middle, high);
    }

    /// <summary>Lets some parts of the body shine, or not. Parts that the hero has no effect for stay as they are.</summary>
    public void SetPartEffectActive(CharacterState cs, List<RolePart> rolePart, bool b)
    {
        foreach (var part in rolePart)
        {
            if (mPartEffect.Remove(part, out var shown))
                EffectPool.Instance.Despawn(shown, true);
            if (b && emission != null && PlaceOf(part) is var (place, effect) && place != null
                && EffectPool.Instance.Spawn(emission.GetEffectResourceRoot() + effect) is { } made)
            {
                FerrowUtil.SetParent(made, place);
                mPartEffect.Add(part, made);
            }
        }
    }

    public void HidePet()
    {
        if (pet != null)
            EffectPool.Instance.Despawn(pet, true);
        pet = null;
    }

    private void ReturnEffects() => SetPartEffectActive(this, [.. mPartEffect.Keys], false);

    private (SceneObject? Place, string Effect) PlaceOf(RolePart part) => part switch
    {
        RolePart.Head => (mHeadPoint, "head"),
        RolePart.LeftHand => (emissionPoint2, "leftHand"),
        RolePart.RightHand => (emissionPoint1, "rightHand"),
        RolePart.Body => (mHitPoint, "body"),
        RolePart.BodyTwo => (mHitPoint, "bodyTwo"),
        _ => (Object, "foot"),
    };
}
