using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Guests of earlier levels come running and stand around a floor. One only sees and hears them.</summary>
internal sealed class OldGuests : Component
{
    private const float Pace = 3.2f, Furthest = 4.8f, FromEdge = 0.6f, ComesFrom = 3, Least = 1.1f, Most = 1.6f;

    private readonly List<(string Name, ModelRenderer Body, Vector3 Place)> all = [];
    private Vector3 middle;

    public static OldGuests Gather(SceneObject parent, Vector3 middle, IEnumerable<string> names)
    {
        var made = new SceneObject("Old guests", parent).AddComponent<OldGuests>();
        made.middle = middle;
        var who = names.Distinct().ToArray();
        for (var i = 0; i < who.Length; i++)
        {
            if (Resources.Load<Model>("models/" + who[i]) is not { } looks)
                continue;
            var way = Vector3.Transform(Vector3.UnitZ, Maths.Turn((i + 0.5f) * 360 / who.Length, Vector3.UnitY));
            Navigation.Ray(middle, middle + way * Furthest, out var edge);
            var place = middle + way * ((edge.IsBlocked ? edge.Distance : Furthest) - FromEdge);
            var body = new SceneObject(who[i], made.Object) { Position = place + way * ComesFrom, LocalScale = new Vector3(Math.Clamp(looks.Plain.High.Y, Least, Most) / looks.Plain.High.Y) }.AddComponent<ModelRenderer>();
            body.Model = looks;
            body.Object.LookAt(middle);
            body.Play("run");
            made.all.Add((who[i], body, place));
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
        foreach (var (_, body, _) in all)
        {
            if (!body.Act("hurray"))
                body.Act("victory");
        }
    }

    protected override void OnFrame()
    {
        foreach (var (_, body, place) in all)
        {
            var way = place - body.Object.Position;
            var step = Pace * Time.Delta;
            if (way.Length() > step)
            {
                body.Object.Position += Vector3.Normalize(way) * step;
                continue;
            }

            if (way != Vector3.Zero)
            {
                Rolling.Dust(place);
                body.Play("idle");
            }

            body.Object.Position = place;
            body.Gaze = CharacterManager.playerCS.Alive()?.Object.Position + Vector3.UnitY;
        }
    }
}
