using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

// Effects on the unit's body, its entrance, and who goes with it.
public sealed partial class CharacterState
{
    /// <summary>The pet that is out; none at first.</summary>
    public SceneObject? pet;

    /// <summary>Parts whose effect shows while it fights.</summary>
    public List<RolePart> mShowPart = [];

    public ModelRenderer[] GetSkins() => skins;

    /// <summary>Shows or hides the effects of some parts.</summary>
    public void SetPartEffectActive(CharacterState cs, List<RolePart> rolePart, bool b)
    {
        if (rolePart.Count > 0)
            NotYet.Built("CharacterState.SetPartEffectActive");
    }

    public void HidePet()
    {
        if (pet != null)
            EffectPool.Instance.Despawn(pet, true);
        pet = null;
    }

    private void AddPartEffect()
    {
    }

    private IEnumerator ShowEnterEffect()
    {
        yield break;
    }

    private void ReturnEffects()
    {
    }
}
