using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Before a guest: how often the steered hero stands free of him and of friends, as one sees them, and how often the picture turns back on its way.</summary>
internal sealed class KnotCount
{
    /// <summary>A body counts as covered from this share on, and a friend is in the way who is seen nearer than so many of the hero's heights.</summary>
    private const float Covered = 0.25f, Close = 1.3f;

    /// <summary>Below this, as a share of the picture, lie buttons and words.</summary>
    private const float Buttons = 0.11f;

    /// <summary>Smaller changes of the eye's distance, as a share, and of its height, in degrees, aren't felt.</summary>
    private const float Nearer = 0.08f, Higher = 4;

    private readonly Swing distance = new(Nearer), height = new(Higher);
    private int looks, behindGuest, amongFriends, free, goals, unseenGoals;
    private float seconds, lookedAt;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        if (Camera.Main is not { } camera || scene.isFinish || UIFubenTaskDialogue.IsOpen || GameLibrary.isBossChuChang || GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest)
            return;
        seconds += Math.Clamp(Time.Seconds - lookedAt, 0, 0.3f);
        lookedAt = Time.Seconds;
        looks++;
        var (eye, forward) = (camera.Object.Position, camera.Object.Forward);
        var own = Depth(hero);
        var isHidden = Depth(guest) < own && CrowdCount.Covers(guest, hero, camera) > Covered;
        var isCrowded = scene.players.Exists(friend => friend != null && friend != hero && !friend.isDie && IsClose(friend));
        behindGuest += isHidden ? 1 : 0;
        amongFriends += isCrowded ? 1 : 0;
        free += isHidden || isCrowded ? 0 : 1;
        if (guest.GetComponent<Boss_AI>().Alive()?.Beckons.Alive() is { } goal && goal != guest.Object)
        {
            goals++;
            unseenGoals += camera.ToViewport(goal.Position) is { X: > 0 and < 1, Y: > Buttons and < 1 } ? 0 : 1;
        }

        distance.Add(MathF.Log((eye.Y - hero.Object.Position.Y) / -forward.Y));
        height.Add(MathF.Asin(-forward.Y) / Maths.Radians);

        float Depth(CharacterState unit) => Vector3.Dot(ThirdCamera.FootOf(unit.Object) - eye, forward);

        bool IsClose(CharacterState friend)
        {
            var (one, other) = (CrowdCount.BoxOf(friend, camera), CrowdCount.BoxOf(hero, camera));
            var way = (one.Low + one.High - other.Low - other.High) / 2;
            return new Vector2(way.X * Input.ScreenWidth / Input.ScreenHeight, way.Y).Length() < (other.High.Y - other.Low.Y) * Close;
        }
    }

    public override string ToString() =>
        $"before the guest free {Share(free):P0}, hidden by him {Share(behindGuest):P0}, a friend at the hero {Share(amongFriends):P0}, what there is to go for not in sight {(float)unseenGoals / Math.Max(goals, 1):P0}; the picture turns back {distance.Turns * 60 / Math.Max(seconds, 1):0} times a minute in its distance, {height.Turns * 60 / Math.Max(seconds, 1):0} in its height";

    private float Share(int some) => (float)some / Math.Max(looks, 1);

    /// <summary>Counts how often something that goes up and down turns back.</summary>
    private sealed class Swing(float least)
    {
        private float low = float.NaN, high = float.NaN;
        private int way;

        public int Turns { get; private set; }

        public void Add(float value)
        {
            (low, high) = float.IsNaN(low) ? (value, value) : (Math.Min(low, value), Math.Max(high, value));
            var next = value > low + least && way <= 0 ? 1 : value < high - least && way >= 0 ? -1 : 0;
            if (next == 0)
                return;
            Turns += way == 0 ? 0 : 1;
            (way, low, high) = (next, value, value);
        }
    }
}
