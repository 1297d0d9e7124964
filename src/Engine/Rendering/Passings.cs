using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Nothing is there or gone from one picture to the next: what is shown grows, and what is hidden shrinks away where one last saw it, the longer the larger it is. A thing that has weight drops, and lies there until nobody looks (<see cref="LooseBody"/>).
/// Only the picture knows of it. What takes the place of something that looks the same just goes on.
/// </summary>
internal sealed class Passings
{
    /// <summary>How long the smallest take, how much longer for each pace around their middle, and at most.</summary>
    private const float Shortest = 0.13f, Longer = 0.08f, Longest = 0.7f;

    /// <summary>As small as that something begins.</summary>
    private const float Seed = 0.2f;

    /// <summary>What is smaller than this, in paces, has shrunk away already.</summary>
    private const float Speck = 0.08f;

    /// <summary>An eye that has gone so far meanwhile looks at another picture.</summary>
    private const float Cut = 3;

    /// <summary>No more things lie about at once: the oldest shrinks away.</summary>
    private const int MostLie = 16;

    private readonly List<Leaving> leaving = [];
    private readonly List<(Model Model, ModelRenderer Who)> arrived = [];
    private int frame;

    /// <summary>Only where the eye is there all the while, as in a fight.</summary>
    public bool IsOn { get; set; }

    /// <summary>What began before the last cut, or with it, belongs to the picture that melts away.</summary>
    private static bool IsOfLast(float begun) => begun <= Scenery.Current.MeltsSince;

    private static Vector3 Eye => Camera.Main is { } eye ? eye.Object.Position : default;

    /// <summary>It is about to be seen.</summary>
    /// <returns>From where it grows; null where it is there already.</returns>
    public Arrival? Arrive(Model model, ModelRenderer who)
    {
        if (!IsOn)
            return null;
        BeginFrame();
        if (leaving.FindIndex(one => one.Model == model && one.Frame == Time.Frame) is >= 0 and var same)
        {
            Drop(same);
            return null;
        }

        arrived.Add((model, who));
        return new Arrival(Time.RealSeconds, SecondsOf(model, who.Object.WorldScale.Y), Eye);
    }

    /// <summary>It was seen there in the last picture, and won't be in the next.</summary>
    /// <param name="lies">It stays there, and is made of this.</param>
    public void Leave(Model model, DrawItem item, ReadOnlySpan<Matrix4x4> bones, Matrix4x4 place, Stuff? lies = null)
    {
        if (!IsOn)
            return;
        BeginFrame();
        if (arrived.FindIndex(one => one.Model == model) is >= 0 and var same)
        {
            arrived[same].Who.IsThereAtOnce();
            arrived.RemoveAt(same);
            return;
        }

        var left = lies is not null && SecondsOf(model, item.Scale) > Shortest + Speck * Longer ? new LooseBody(model, place, lies) { KnockedAt = Time.Seconds } : null;
        if (left is not null)
        {
            if (leaving.Count(static one => one.Lies is not null) == MostLie)
                TakeAway(leaving.FindIndex(static one => one.Lies is not null));
            LooseBodies.Current.Add(left);
            (item.Flash, item.Outline, item.Contour, item.Dye, item.ComesFirst, item.StandsOut) = (Colour.Clear, Colour.Clear, Colour.Clear, default, false, false);
        }

        leaving.Add(new Leaving(model, item, bones.ToArray(), place, Time.RealSeconds, SecondsOf(model, item.Scale), Time.Frame, left) { Eye = Eye });
        Scenery.Current.Items.Add(item);
    }

    /// <summary>Draws all of them as small as they are now.</summary>
    public void Update()
    {
        LooseBodies.Current.Update();
        for (var i = leaving.Count - 1; i >= 0; i--)
        {
            var one = leaving[i];
            if (one.Lies is { } thing)
            {
                if (!IsOn || Vector3.Distance(Eye, one.Eye) > Cut || !Camera.Shows(thing.Middle, thing.Size))
                {
                    Drop(i);
                }
                else
                {
                    one.Item.Place(one.Bones, thing.Place);
                    one.Eye = Eye;
                }

                continue;
            }

            var gone = (Time.RealSeconds - one.Begun) / one.Seconds;
            if (!IsOn || gone is < 0 or >= 1 || IsOfLast(one.Begun) || Vector3.Distance(Eye, one.Eye) > Cut)
                Drop(i);
            else
                one.Item.Place(one.Bones, Matrix4x4.CreateScale(1 - gone * gone) * one.Place);
        }
    }

    private void BeginFrame()
    {
        if (frame == Time.Frame)
            return;
        frame = Time.Frame;
        arrived.Clear();
        Update(); // also where nobody draws
    }

    /// <summary>What lies there shrinks away like all else.</summary>
    private void TakeAway(int index)
    {
        var one = leaving[index];
        LooseBodies.Current.Remove(one.Lies!);
        leaving[index] = one with { Lies = null, Place = one.Lies!.Place, Begun = Time.RealSeconds, Eye = Eye };
    }

    private void Drop(int index)
    {
        if (leaving[index].Lies is { } thing)
            LooseBodies.Current.Remove(thing);
        Scenery.Current.Items.Remove(leaving[index].Item);
        leaving.RemoveAt(index);
    }

    private static float SecondsOf(Model model, float size) => MathF.Min(Shortest + Longer * size * Vector3.Distance(model.Plain.Low, model.Plain.High) / 2, Longest);

    /// <param name="Eye">From where one looked.</param>
    public readonly record struct Arrival(float Begun, float Seconds, Vector3 Eye)
    {
        /// <summary>How large it is by now, to what it will be.</summary>
        public float Size => (Time.RealSeconds - Begun) / Seconds is >= 0 and < 1 and var gone && !IsOfLast(Begun) && Vector3.Distance(Passings.Eye, Eye) < Cut
            ? Maths.Lerp(Seed, 1, gone * (2 - gone)) : 1;
    }

    private sealed record Leaving(Model Model, DrawItem Item, Matrix4x4[] Bones, Matrix4x4 Place, float Begun, float Seconds, int Frame, LooseBody? Lies)
    {
        /// <summary>From where one looked; what lies there goes along with a calm eye.</summary>
        public required Vector3 Eye { get; set; }
    }
}
