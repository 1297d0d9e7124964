using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The last picture of a fight in the story: the guest in the middle, the player's hero at his side, everybody else shoulder to shoulder around them, each with a face that one sees.
public sealed partial class Bodies
{
    /// <summary>So far from each other they stand, and every other one so much further behind, and further out: one sees them past whoever is before them.</summary>
    private const float Neighbours = 0.74f, SecondRow = 0.5f, Outwards = 0.5f;

    /// <summary>Between the guest's body and whoever stands beside him; nobody makes more room than this for his arms, and who stands there is so much nearer: no claw is before their face.</summary>
    private const float BesideGuest = 0.42f, WidestArms = 1.7f, BeforeArms = 0.75f;

    /// <summary>A guest who is smaller than this stands before the others, one who is taller than that behind them.</summary>
    private const float Small = 0.9f, High = 1.6f, GuestsStep = 0.35f;

    /// <summary>Friends hop to their places from so far outside, so high, one after the other.</summary>
    private const float HopsFrom = 1.3f, HopsHigh = 0.45f, HopSeconds = 0.38f, NextHop = 0.09f;

    /// <summary>Where those stand who came out of him, or to his help: beside each other, behind the others, and behind each other, so much higher.</summary>
    private const float OnlookersApart = 0.85f, ThirdRow = 1.1f, OnlookersBehind = 0.8f, Raised = 0.5f;

    private readonly Dictionary<SceneObject, (Vector3 From, float At)> hops = [];

    /// <summary>Where somebody stands as soon as they have arrived.</summary>
    internal Vector3 SeatOf(SceneObject who) => cheering.TryGetValue(who, out var place) ? place : ThirdCamera.FootOf(who);

    private (Vector3 Front, Vector3 Middle, float Places) Gather(ModelRenderer guest, SceneObject hero, SceneObject[] friends, SceneObject[] people, Vector3 intoPicture)
    {
        var right = Maths.RightOf(intoPicture);
        var (_, wide, _, high) = RoomOf(guest.Object, intoPicture);
        var from = guest.Foot;
        var worn = Stuck.WornBy(guest).Select(thing => thing.Fill(right, intoPicture)).Select(static ends => (ends.High - ends.Low).X / 2).DefaultIfEmpty().Max(); // nobody stands with a foot in his collar
        var arms = Math.Max(Math.Min(wide - Elbow, WidestArms), worn) + BesideGuest;
        SceneObject[] others = [.. people, .. friends];
        var row = arms + others.Length / 2 * Neighbours + Outwards + Shoulder;
        var middle = ((ThirdCamera.FootOf(hero) + from) / 2) with { Y = hero.Position.Y };
        middle += ToOpenGround(hero.Position, middle, intoPicture, row, SecondRow);
        Seat(guest.Object, middle + intoPicture * (high < Small ? -GuestsStep : high > High ? GuestsStep : 0));
        Seat(hero, Place(-1, 0));
        hops.Clear();
        for (var i = 0; i < others.Length; i++)
        {
            var (side, place) = (i % 2 == 0 ? 1 : -1, (i + 1) / 2);
            Seat(others[i], Place(side, place));
            if (i >= people.Length)
                hops[others[i]] = (cheering[others[i]] + right * (side * HopsFrom), Time.RealSeconds + (i - people.Length) * NextHop);
        }

        // Who has come out of him, or to his help, stands in two rows behind all others, the last one higher.
        var onlookers = (ThirdCamera.instance.Alive()?.Onlookers ?? []).Where(static one => one != null).OrderBy(one => Math.Abs(Vector3.Dot(one.Position - from, right))).ToArray();
        var (before, after) = (0, 0);
        foreach (var one in onlookers)
        {
            var isRight = Vector3.Dot(one.Position - from, right) > 0 ? before <= after : before < after;
            var place = isRight ? before++ : after++;
            one.Position = Ashore(middle + right * ((isRight ? 1 : -1) * (arms + (place / 2 + 0.5f) * OnlookersApart)) + intoPicture * (ThirdRow + place % 2 * OnlookersBehind)) + Vector3.UnitY * (place % 2 * Raised);
            one.Rotation = Maths.LookRotation(-intoPicture, Vector3.UnitY);
        }

        return (cheering[hero], cheering[guest.Object] - cheering[hero], 2 * row / Beside);

        Vector3 Place(int side, int place) => middle + right * (side * (arms + place * Neighbours + place % 2 * Outwards))
            + intoPicture * (place == 0 ? -BeforeArms - (high < Small ? GuestsStep : 0) : place % 2 * SecondRow);

        void Seat(SceneObject who, Vector3 place)
        {
            place = Ashore(place);
            if (!people.Contains(who))
            {
                cheering[who] = place;
                return;
            }

            who.GetComponent<NPCMotion>().Alive()?.Stay();
            (who.Position, who.Rotation) = (place, Maths.LookRotation(-intoPicture, Vector3.UnitY));
        }
    }

    /// <summary>Whoever holds hands stands in one row: whom they have calmed in the middle, nobody before him.</summary>
    internal void JoinHands(ModelRenderer guest, IEnumerable<ModelRenderer> others, Vector3 intoPicture)
    {
        var right = Maths.RightOf(intoPicture);
        var row = others.Where(one => one != guest && cheering.ContainsKey(one.Object)).OrderBy(one => Vector3.Dot(one.Foot, right)).ToArray();
        var (left, first) = ((row.Length + 1) / 2, Math.Min(RoomOf(guest.Object, intoPicture).Wide, WidestArms) + BesideGuest);
        (settle, leap) = (null, 0); // the picture changes with them
        foreach (var (n, one) in row.Index())
        {
            var place = n < left ? n - left + 1 : n - left;
            cheering[one.Object] = Ashore(guest.Foot + right * ((n < left ? -first : first) + place * Beside));
            one.Object.Rotation = Maths.LookRotation(-intoPicture, Vector3.UnitY);
        }
    }

    /// <summary>On the way to their place.</summary>
    private Vector3 Hopping(SceneObject who, Vector3 place)
    {
        if (!hops.TryGetValue(who, out var hop))
            return place;
        var share = Math.Clamp((Time.RealSeconds - hop.At) / HopSeconds, 0, 1);
        return Vector3.Lerp(hop.From, place, share) + Vector3.UnitY * (HopsHigh * Maths.Thrown(share));
    }
}
