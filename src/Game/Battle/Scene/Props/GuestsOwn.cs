using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What only the guest of one level has on: it makes somebody of a look that others share. He keeps it when he is calm.</summary>
internal static class GuestsOwn
{
    private const float GloveSize = 1.3f, RankSize = 0.82f, Higher = 0.11f;

    /// <summary>Beyond the tip of a wing. Fingers point down there, so that they are up as he waves.</summary>
    private static readonly Vector3 AtTip = new(0, -0.08f, 0);

    public static void PutOn(CharacterState guest)
    {
        var body = guest.GetComponent<ModelRenderer>()!;
        if (StoryRules.HasLostGloves)
        {
            // Officer Gull waves with the three gloves that one has come for: one on each wing, and one on his head.
            Stuck.On(body, Bone.HandR, Make(guest, "glove", GloveSize), AtTip, new Vector3(0, 0, 180));
            Stuck.On(body, Bone.HandL, Make(guest, "glove", GloveSize), AtTip, new Vector3(0, 180, 180));
            Stuck.Atop(body, Make(guest, "glove", GloveSize), Higher);
        }

        if (StoryRules.HasMajorsRank)
            Stuck.On(body, Bone.Chest, Make(guest, "majors_rank", RankSize), default);
    }

    private static SceneObject Make(CharacterState guest, string thing, float size) =>
        new SceneObject("Own", guest.Object) { LocalScale = new Vector3(size), Layer = guest.Object.Layer }.LookLike(thing);
}
