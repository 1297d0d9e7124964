using Harbour.Engine;

namespace Harbour.Game;

// Effects on the unit's body, its entrance, and who goes with it.
public sealed partial class CharacterState
{
    /// <summary>The pet that is out; none at first.</summary>
    public SceneObject? pet;

    /// <summary>What shines on parts of the body.</summary>
    private readonly Dictionary<RolePart, SceneObject> mPartEffect = [];

    public ModelRenderer[] GetSkins() => skins;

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
