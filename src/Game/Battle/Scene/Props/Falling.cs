using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that comes down from above and lies there for a moment.</summary>
internal sealed class Falling : Component
{
    /// <summary>How long it is in the air.</summary>
    public const float Seconds = 0.45f;

    private const float From = 7;

    /// <summary>What one is to see before it falls hangs so high over its place, and sways.</summary>
    private const float Hangs = 2, AppearsIn = 0.25f, Sways = 0.12f, SwayPace = 9;

    /// <summary>Whoever throws it has it up there after this part of that, in an arc.</summary>
    private const float Thrown = 0.7f, ThrownHigh = 0.6f;

    /// <summary>What opens is as small as this above, so that it doesn't hide the fight on its way; once it lies one sees marks and bodies beneath it.</summary>
    private const float Folded = 0.2f, Thin = 0.6f, ThinsPace = 1.5f;

    /// <summary>What comes down on whoever plays rolls off to their side, so fast: nobody stands inside it, or seems to.</summary>
    private const float RollsOff = 6, RollsPace = 400, Body = 0.3f;

    /// <summary>It comes down on their head, not through them, and off it in so many seconds; whoever steps aside has it beside them.</summary>
    private const float OffHead = 0.25f, HeadPace = 12;

    private Action? lands;
    private Func<bool>? isTakenBack;
    private Vector3 place, rests, rolls;
    private (Vector3 From, float At, float Seconds)? thrown;
    private float since, opensTo, liesFor, high = From, head;
    private bool lies;

    /// <param name="lands">What comes of it.</param>
    /// <param name="opens">It is wide, and only spreads as it comes down.</param>
    /// <param name="hangs">So long one sees it over its place before it falls.</param>
    /// <param name="rolls">It rolls on there once it is down: nothing lies where whoever plays is needed next.</param>
    /// <param name="from">Who has thrown it up there: one sees whose it is.</param>
    public static Falling Begin(SceneObject parent, string model, float size, Vector3 place, Action? lands = null, bool opens = false, float hangs = 0, float liesFor = 3, Vector3 rolls = default, Vector3? from = null)
    {
        var thing = new SceneObject("Fallen", parent) { Position = place + Vector3.UnitY * From, LocalScale = new Vector3(opens ? size * Folded : size) }.LookLike(model);
        var made = thing.AddComponent<Falling>();
        (made.place, made.lands, made.since, made.opensTo, made.liesFor, made.rolls) = (place, lands, Time.Seconds + hangs, opens ? size : 0, liesFor, rolls);
        if (hangs <= 0)
            return made;
        (made.high, thing.Position) = (Hangs, place + Vector3.UnitY * Hangs);
        GrowTween.Begin(thing, Vector3.Zero, new Vector3(size), AppearsIn);
        if (from is { } hand)
            (made.thrown, thing.Position) = ((hand, Time.Seconds, hangs * Thrown), hand);
        return made;
    }

    /// <summary>Red ground foretells it: where that is taken back nothing comes down.</summary>
    public void GoesWith(EffectBossWarn mark)
    {
        var since = Time.Seconds;
        isTakenBack = () => mark.IsFree && mark.LandedAt < since;
    }

    /// <summary>It hangs over red ground and falls as that ends; over a lane there are two of them.</summary>
    public static void Over(EffectBossWarn mark, SceneObject parent, string model, float size)
    {
        const float first = 0.3f, second = 0.8f;
        var (from, way) = mark.Middle;
        foreach (var share in way == Vector3.Zero ? [0] : new[] { first, second })
            Begin(parent, model, size, from + way * share, hangs: mark.Lands - Time.Seconds - Seconds).GoesWith(mark);
    }

    protected override void OnFrame()
    {
        if (!lies && isTakenBack?.Invoke() == true)
        {
            Rolling.Dust(Object.Position);
            Object.Destroy();
            return;
        }

        var share = Math.Clamp((Time.Seconds - since) / Seconds, 0, 1);
        var sways = share > 0 ? 0 : Sways * MathF.Sin(Time.Seconds * SwayPace);
        if (!lies)
            head = Maths.MoveTowards(head, opensTo == 0 && IsOverHero ? ThirdCamera.HeightOf(CharacterManager.Steered!.Object) : 0, HeadPace * Time.Delta);
        var off = Math.Clamp((Time.Seconds - since - Seconds) / OffHead, 0, 1);
        Object.Position = place + Vector3.UnitY * (Maths.Lerp(high, head * (1 - off * off), share * share) + sways);
        if (thrown is var (hand, at, seconds) && Time.Seconds < at + seconds)
            Object.Position = Maths.Arc(hand, Object.Position, ThrownHigh, (Time.Seconds - at) / seconds);
        if (opensTo > 0)
        {
            Object.LocalScale = new Vector3(opensTo * Maths.Lerp(Folded, 1, share * share));
            if (lies && GetComponent<ModelRenderer>() is { } body)
                body.Presence = Maths.MoveTowards(body.Presence, Thin, ThinsPace * Time.Delta);
        }

        if (lies && place != rests)
        {
            place = Maths.MoveTowards(place, rests, RollsOff * Time.Delta);
            Object.Angles += new Vector3(0, RollsPace * Time.Delta, 0);
        }

        if (share < 1 || lies)
            return;
        lies = true;
        rests = opensTo > 0 ? place : rolls != default ? place + rolls : BesideHero();
        Rolling.Dust(place);
        CallLater(() => Object.Destroy(), liesFor);
        lands?.Invoke();
    }

    private bool IsOverHero => CharacterManager.Steered is { } hero && BattleUtil.Flat(place - hero.Object.Position).Length() <= ThirdCamera.HalfOf(Object) + Body;

    private Vector3 BesideHero()
    {
        if (!IsOverHero || CharacterManager.Steered is not { } hero)
            return place;
        var way = BattleUtil.Flat(place - hero.Object.Position);
        var off = Maths.RightOf(ThirdCamera.instance.Alive()?.IntoPicture ?? hero.Object.Forward);
        off *= Vector3.Dot(way, off) < 0 ? -1 : 1;
        return (hero.Object.Position + off * (ThirdCamera.HalfOf(Object) + Body)) with { Y = place.Y };
    }
}
