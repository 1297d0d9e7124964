using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Before a guest: how often the steered hero stands free of him and of friends, as one sees them, how often the guest's head isn't in the picture, and how often that turns back on its way.</summary>
internal sealed class KnotCount
{
    /// <summary>A body counts as hidden from this share on, a head from that share on as out of the picture, and a friend is in the way who is seen nearer than so many of the hero's heights.</summary>
    private const float Hidden = 0.4f, Headless = 0.25f, Close = 1.3f;

    /// <summary>What lasts less long isn't noticed.</summary>
    private const float Noticed = 0.5f;

    /// <summary>Below this, as a share of the picture, lie buttons and words.</summary>
    private const float Buttons = 0.11f;

    /// <summary>Where one is to stand a ring lies, so wide: all of it is to be seen.</summary>
    private const float Ring = 0.5f;

    /// <summary>Smaller changes of the eye's distance, as a share, and of its height and direction, in degrees, aren't felt.</summary>
    private const float Nearer = 0.08f, Higher = 4, Aside = 6;

    private readonly Swing distance = new(Nearer), height = new(Higher), direction = new(Aside);
    private readonly Stretch hidden = new(), headless = new();
    private readonly SortedDictionary<string, (float Seconds, float Since)> hides = [];
    private int looks, beyond, amongFriends, free, goals, unseenGoals;
    private float seconds, onRed, hiddenOnRed, lookedAt, facing, turned, fastest;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        if (Camera.Main is not { } camera || scene.isFinish || UIFubenTaskDialogue.IsOpen || GameLibrary.isBossChuChang || GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest)
            return;
        var passed = Math.Clamp(Time.Seconds - lookedAt, 0, 0.3f);
        seconds += passed;
        lookedAt = Time.Seconds;
        looks++;
        var (eye, forward) = (camera.Object.Position, camera.Object.Forward);
        var isSeen = guest.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true, Presence: 1 };
        var isHidden = isSeen && hero.GetComponent<ModelRenderer>() is { } own && guest.GetComponent<ModelRenderer>()!.Hides(own, eye) > Hidden;
        hidden.Add(isHidden, passed);
        if (EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
            (onRed, hiddenOnRed) = (onRed + passed, hiddenOnRed + (isHidden ? passed : 0));
        if (isHidden && guest.GetComponent<Boss_AI>().Alive()?.Does is { } deed)
            hides[deed] = hides.TryGetValue(deed, out var was) ? (was.Seconds + passed, was.Since) : (passed, Time.RealSeconds);
        beyond += Vector3.Dot(ThirdCamera.FootOf(hero.Object) - ThirdCamera.FootOf(guest.Object), forward with { Y = 0 }) > 0 ? 1 : 0;
        headless.Add(isSeen && IsHeadless(guest.GetComponent<ModelRenderer>()!, camera), passed);
        var isCrowded = scene.players.Exists(friend => friend != null && friend != hero && !friend.isDie && IsClose(friend));
        amongFriends += isCrowded ? 1 : 0;
        free += isHidden || isCrowded ? 0 : 1;
        if (guest.GetComponent<Boss_AI>().Alive()?.Beckons.Alive() is { } goal && goal != guest.Object)
        {
            goals++;
            unseenGoals += camera.ToViewport(goal.Position - ThirdCamera.Into * Ring) is { X: > 0 and < 1, Y: > Buttons and < 1 } ? 0 : 1;
        }

        distance.Add(MathF.Log((eye.Y - hero.Object.Position.Y) / -forward.Y));
        height.Add(MathF.Asin(-forward.Y) / Maths.Radians);
        var turn = looks == 1 ? 0 : Maths.DeltaAngle(facing, Maths.Bearing(forward));
        (facing, turned, fastest) = (Maths.Bearing(forward), turned + Math.Abs(turn), passed > 0 ? Math.Max(fastest, Math.Abs(turn) / passed) : fastest);
        direction.Add(direction.Value + turn);

        bool IsClose(CharacterState friend)
        {
            var (one, other) = (CrowdCount.BoxOf(friend, camera), CrowdCount.BoxOf(hero, camera));
            var way = (one.Low + one.High - other.Low - other.High) / 2;
            return new Vector2(way.X * Input.ScreenWidth / Input.ScreenHeight, way.Y).Length() < (other.High.Y - other.Low.Y) * Close;
        }
    }

    /// <summary>His eyes or a good part of his head are beyond the edge, or under his own bar.</summary>
    private static bool IsHeadless(ModelRenderer guest, Camera camera)
    {
        var head = guest.HeadShape.ToList();
        return !SightCount.IsInPicture(camera.ToViewport(guest.Eyes.At)) || head.Count(place => !SightCount.IsInPicture(camera.ToViewport(place))) > head.Count * Headless;
    }

    public override string ToString() =>
        $"before the guest free {Share(free):P0}, beyond him {Share(beyond):P0}, drawn over him {hidden.Of(seconds)}{string.Concat(hides.Select(one => $" ({one.Key} {one.Value.Seconds / Math.Max(seconds, 1):P0} from {one.Value.Since * 100:000000} on)"))}, for {hiddenOnRed:0.0} of {onRed:0.0} s on red ground, his head out of the picture {headless.Of(seconds)}, the eye turns {turned / Math.Max(seconds, 1):0.0} degrees a second, at most {fastest:0}, and back {direction.Turns * 60 / Math.Max(seconds, 1):0.0} times a minute; a friend at the hero {Share(amongFriends):P0}, what there is to go for not in sight {(float)unseenGoals / Math.Max(goals, 1):P0}; the picture turns back {distance.Turns * 60 / Math.Max(seconds, 1):0} times a minute in its distance, {height.Turns * 60 / Math.Max(seconds, 1):0} in its height";

    /// <summary>For how long something was so, and how often for so long that one noticed.</summary>
    private sealed class Stretch
    {
        private float all, now;
        private int noticed;

        public void Add(bool isSo, float passed)
        {
            var before = now;
            now = isSo ? now + passed : 0;
            all += isSo ? passed : 0;
            noticed += before < Noticed && now >= Noticed ? 1 : 0;
        }

        public string Of(float seconds) => $"{all / Math.Max(seconds, 1):P0} ({noticed} times for over {Noticed} s)";
    }

    private float Share(int some) => (float)some / Math.Max(looks, 1);

    /// <summary>Counts how often something that goes up and down turns back.</summary>
    private sealed class Swing(float least)
    {
        private float low = float.NaN, high = float.NaN;
        private int way;

        public int Turns { get; private set; }

        public float Value { get; private set; }

        public void Add(float value)
        {
            Value = value;
            (low, high) = float.IsNaN(low) ? (value, value) : (Math.Min(low, value), Math.Max(high, value));
            var next = value > low + least && way <= 0 ? 1 : value < high - least && way >= 0 ? -1 : 0;
            if (next == 0)
                return;
            Turns += way == 0 ? 0 : 1;
            (way, low, high) = (next, value, value);
        }
    }
}
