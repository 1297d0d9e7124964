using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two who were brought home stand on the square and have much to tell each other: a pair for each bell that is awake.</summary>
internal sealed class Chatter : Component
{
    private const int Most = 6, ShortestPause = 2, LongestPause = 6;
    private const float Apart = 0.45f, Height = 0.75f;

    /// <summary>Which of a chapter's guests stay. The others have places of their own.</summary>
    private static readonly int[] Staying = [2, 7];

    private static readonly Vector3[] Places =
        [new(34.4f, 0, 27.6f), new(27.1f, 0, 30.9f), new(37, 0, 34.4f), new(27.2f, 0, 34.4f), new(30.2f, 0, 36.2f), new(34, 0, 20.6f)];

    private static readonly string[] Words = ["talk", "laugh", "nod", "wonder", "shrug", "talk2", "point"];

    private ModelRenderer body = null!;
    private float pause;

    /// <summary>When the town is made, those come whose bells woke last.</summary>
    public static void Gather(SceneObject town)
    {
        for (var (bell, pair) = (Bells.Awake, 0); bell > 0 && pair < Most; bell--, pair++)
        {
            var guests = Bells.GuestsOf(Bells.ChapterOf(bell)).ToArray();
            var (middle, side) = (CreatePeople.OnGround(Places[(bell - 1) % Most]), Vector3.Transform(Vector3.UnitX * Apart, Maths.Turn(bell * 50, Vector3.UnitY)));
            for (var i = 0; i < Staying.Length; i++)
            {
                if (guests.ElementAtOrDefault(Staying[i]) is { } unit && OldGuests.LooksAtHome(unit) is { } looks)
                    Stand(town, looks, middle + side * (1 - 2 * i), middle);
            }
        }
    }

    protected override void OnFrame()
    {
        pause -= Time.Delta;
        if (pause > 0 || body.Presence <= 0)
            return;
        pause = Looks.Range(ShortestPause, LongestPause);
        body.Act(Words[Looks.Range(0, Words.Length)]);
    }

    private static void Stand(SceneObject town, Model looks, Vector3 place, Vector3 other)
    {
        var made = new SceneObject("Homecomer", town) { Position = place, LocalScale = new Vector3(Math.Min(1, Height / looks.Plain.High.Y)) };
        var chatter = made.AddComponent<Chatter>();
        (chatter.body, chatter.pause) = (made.AddComponent<ModelRenderer>(), Looks.Range(0, LongestPause));
        (chatter.body.Model, chatter.body.Peace) = (looks, 1);
        made.Rotation = TalkPlace.Towards(place, other);
        made.AddComponent<NPCMotion>().ownTurn = made.Angles.Y;
    }
}
