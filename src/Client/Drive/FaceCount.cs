using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>For how much of a guest's fight his eyes are outside the picture or under something that the screen shows, in what he was about then, and how large the hero is meanwhile.</summary>
internal sealed class FaceCount
{
    private readonly Dictionary<string, float> lost = [];
    private float lookedAt, seconds, heroes;

    public void Look(CharacterState guest, CharacterState hero, Camera camera)
    {
        var passed = Math.Clamp(Time.Seconds - lookedAt, 0, 0.3f);
        lookedAt = Time.Seconds;
        if (GameLibrary.isBossChuChang || guest.GetComponent<ModelRenderer>() is not { Object.ActiveInTree: true } body)
            return;
        seconds += passed;
        heroes += passed * SightCount.HeightOf(hero, camera);
        var (seen, at) = (camera.ToViewport(body.Eyes.At), camera.ToScreen(body.Eyes.At));
        var (eyes, words) = (new Vector2(at.X, at.Y), FightBubble.Room);
        var how = seen.Y > 1 ? "above" : seen.Y < 0 ? "below" : seen.X is < 0 or > 1 ? "aside"
            : Vector2.Abs(words.Middle - eyes) * 2 is var off && off.X < words.Size.X && off.Y < words.Size.Y ? "words"
            : SceneUIManager.instance.Alive()?.IsCovered(eyes) == true ? "panels" : "";
        if (how != "" && $"{how} in {guest.GetComponent<Boss_AI>().Alive()?.Does}" is var deed)
            lost[deed] = lost.GetValueOrDefault(deed) + passed;
    }

    public override string ToString() => seconds == 0 ? "" :
        $"his eyes unseen {lost.Values.Sum() / seconds:P1}{string.Concat(lost.OrderByDescending(static one => one.Value).Take(6).Select(one => $" ({one.Key} {one.Value / seconds:P1})"))}, the hero {heroes / seconds:P1} of the picture before him; ";
}
