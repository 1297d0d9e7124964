/*
 * Fills the square with up to ten guests from won levels, in pairs that face each other. Gather
 * picks the levels and places, and Stand builds each figure with its model, collider and name.
 * From then on OnFrame plays a random gesture whenever the pause has run out, and OnTap interrupts
 * that with a laugh.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whoever was brought home and has no place of their own in town stands on the square, two by two: they have much to tell each other.</summary>
internal sealed class Chatter : Component
{
    private const int Most = 10, ShortestPause = 2, LongestPause = 6;
    private const float Apart = 0.5f, Height = 0.75f, NameOver = 0.09f, WithName = 0.3f;

    /// <summary>
    /// Six places are enough for ten guests: of 13, indices 3 to 12 remain, which touch pairs 1 to
    /// 6, and pair 6 wraps round to the first place.
    /// </summary>
    private static readonly Vector3[] Places =
        [new(31.6f, 0, 28), new(26.2f, 0, 29.6f), new(35.2f, 0, 34.9f), new(27.2f, 0, 34.4f), new(33, 0, 27.3f), new(34.4f, 0, 35.6f)];

    private static readonly string[] Words = ["talk", "laugh", "nod", "wonder", "shrug", "talk2", "point"];

    private ModelRenderer body = null!;
    private float pause;

    /// <summary>When the town is made, those are there who came home last.</summary>
    public static void Gather(SceneObject town)
    {
        // Levels named here in after are left out of the pairs.
        var living = Tables.Rows<MajorCityNode>().Select(static place => place.after).ToHashSet();
        var homes = Bells.Won.Where(level => !living.Contains(level.SceneId)).ToArray();
        // Index comes before TakeLast, so a guest keeps their number, and with it pair and place,
        // when later ones join.
        foreach (var (i, level) in homes.Index().TakeLast(Most))
        {
            var pair = i / 2;
            var middle = CreatePeople.OnGround(Places[pair % Places.Length]);
            var side = Vector3.Transform(Vector3.UnitX * Apart, Maths.Turn((pair + 1) * 50, Vector3.UnitY));
            // Even numbers stand at +side and odd ones at -side, twice Apart from each other.
            // Someone without looks is skipped, and their partner stands alone.
            if (OldGuests.LooksAtHome(DayPlan.Guest(level)) is { } looks)
                Stand(town, looks, middle + side * (1 - i % 2 * 2), middle, level.animationName);
        }
    }

    protected override void OnFrame()
    {
        pause -= Time.Delta;
        // The pause runs on while the body is not present, so a gesture may follow as soon as it
        // is.
        if (pause > 0 || body.Presence <= 0)
            return;
        pause = Looks.Range(ShortestPause, LongestPause);
        body.Act(Words[Looks.Range(0, Words.Length)]);
    }

    /// <summary>Whoever is tapped turns round and is glad; a press on them is none on somebody behind them.</summary>
    private void OnTap(Vector3 place)
    {
        if (TouchRouter.IsOverWidget || CharacterManager.player.Alive() is not { } hero)
            return;
        Object.Rotation = TalkPlace.Towards(Object.Position, hero.Position);
        body.Act("laugh");
        // Keeps OnFrame from replacing the laugh for six seconds.
        pause = LongestPause;
    }

    private static void Stand(SceneObject town, Model looks, Vector3 place, Vector3 other, string name)
    {
        // Only shrinks: a model 1.5 high gets scale 0.5, one of 0.6 keeps 1.
        var made = new SceneObject("Homecomer", town) { Position = place, LocalScale = new Vector3(Math.Min(1, Height / looks.Plain.High.Y)) };
        var chatter = made.AddComponent<Chatter>();
        (chatter.body, chatter.pause) = (made.AddComponent<ModelRenderer>(), Looks.Range(0, LongestPause));
        (chatter.body.Model, chatter.body.Peace) = (looks, 1);
        made.Rotation = TalkPlace.Towards(place, other);
        // The room for the name is divided by the scale, as the collider is measured in the
        // figure's own space: at 0.5, 0.6 there is 0.3 in the town.
        var (touched, high) = (made.AddComponent<BoxCollider>(), looks.Plain.High.Y + WithName / made.LocalScale.Y);
        (touched.Size, touched.Centre) = (new Vector3(2 * looks.Girth, high, 2 * looks.Girth), new Vector3(0, high / 2, 0));
        // Has to follow the turn towards the other, which it records.
        made.AddComponent<NPCMotion>().ownTurn = made.Angles.Y;
        var over = made.AddComponent<HeadName>();
        over.Sight = HeadName.InTown;
        over.Show(name, looks.Plain.High.Y * made.LocalScale.Y + NameOver);
    }
}
