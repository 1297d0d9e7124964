using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Guests of earlier levels leap onto a floor, one after the other, and stand in a row beyond it, with their faces to the player. One only sees and hears them.</summary>
internal sealed class OldGuests : Component
{
    private const float Furthest = 4.8f, FromEdge = 0.6f, ComesFrom = 3, Least = 1.2f, Most = 1.7f;

    /// <summary>Between two of them, and how long and how high each leaps.</summary>
    private const float Period = 0.3f, LeapSeconds = 0.55f, High = 1.8f;

    /// <summary>In degrees from the middle of the row, which is left to whoever called them: the first two, and each further one.</summary>
    private const float First = 24, Apart = 17;

    private readonly List<(string Name, ModelRenderer Body, Vector3 From, Vector3 Place)> all = [];
    private float begun;
    private int landed;

    /// <param name="beyond">The side of the floor on which they stand.</param>
    public static OldGuests Gather(SceneObject parent, Vector3 middle, Vector3 beyond, IEnumerable<string> names)
    {
        var made = new SceneObject("Old guests", parent).AddComponent<OldGuests>();
        made.begun = Time.Seconds;
        var who = names.Distinct().ToArray();
        for (var i = 0; i < who.Length; i++)
        {
            if (Resources.Load<Model>("models/" + who[i]) is not { } looks)
                continue;
            var way = Vector3.Transform(beyond, Maths.Turn((First + i / 2 * Apart) * (i % 2 == 0 ? 1 : -1), Vector3.UnitY));
            Navigation.Ray(middle, middle + way * Furthest, out var edge);
            var place = middle + way * ((edge.IsBlocked ? edge.Distance : Furthest) - FromEdge);
            var from = place + way * ComesFrom;
            var body = new SceneObject(who[i], made.Object) { Position = from, Active = false, LocalScale = new Vector3(Math.Clamp(looks.Plain.High.Y, Least, Most) / looks.Plain.High.Y) }.AddComponent<ModelRenderer>();
            body.Model = looks;
            body.Object.LookAt(from - beyond);
            made.all.Add((who[i], body, from, place));
        }

        return made;
    }

    /// <summary>Where whoever says it stands.</summary>
    public Vector3? Speak(string name, string words, float seconds)
    {
        if (all.Find(one => one.Name == name).Body.Alive() is not { } body)
            return null;
        if (!body.Act("hurray"))
            body.Act("victory");
        FightWords.Say(body.Object, words, seconds);
        return body.Object.Position;
    }

    public void Cheer()
    {
        foreach (var (_, body, _, _) in all)
        {
            if (!body.Act("hurray"))
                body.Act("victory");
        }
    }

    protected override void OnFrame()
    {
        for (var i = 0; i < all.Count; i++)
        {
            var (_, body, from, place) = all[i];
            var gone = (Time.Seconds - begun - i * Period) / LeapSeconds;
            body.Object.Active = gone > 0;
            body.Object.Position = Maths.Arc(from, place, High, Math.Clamp(gone, 0, 1));
            body.Gaze = CharacterManager.playerCS.Alive()?.Object.Position + Vector3.UnitY;
            if (gone < 1 || i != landed)
                continue;
            landed++;
            Rolling.Dust(place);
            FightSounds.Tell("gear-band", CharacterManager.playerCS);
            if (!body.Act("hurray"))
                body.Act("victory");
        }
    }
}
