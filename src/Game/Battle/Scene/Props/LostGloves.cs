using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Officer Gull wears the three gloves that one has come for, to wave with: one on each wing, and one on his head.</summary>
internal static class LostGloves
{
    private const float Size = 1.3f, Higher = 0.11f;

    /// <summary>Beyond the tip of a wing. Fingers point down there, so that they are up as he waves.</summary>
    private static readonly Vector3 AtTip = new(0, -0.08f, 0);

    public static void PutOn(CharacterState guest)
    {
        var body = guest.GetComponent<ModelRenderer>()!; // he keeps them when he is calm
        Stuck.On(body, Bone.HandR, Make(guest), AtTip, new Vector3(0, 0, 180));
        Stuck.On(body, Bone.HandL, Make(guest), AtTip, new Vector3(0, 180, 180));
        Stuck.Atop(body, Make(guest), Higher);
    }

    private static SceneObject Make(CharacterState guest) =>
        new SceneObject("LostGlove", guest.Object) { LocalScale = new Vector3(Size), Layer = guest.Object.Layer }.LookLike("glove");
}
