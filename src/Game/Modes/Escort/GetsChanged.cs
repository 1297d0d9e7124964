using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>"Then it's my turn! Don't look": in the last picture she hops before the bathing machine and in at its door, it rocks, what she had on flies out of it, and out she comes the same way.</summary>
internal sealed class GetsChanged : Component
{
    /// <summary>One sees her there first, and once she is back.</summary>
    private const float Waits = 0.5f, IsSeen = 0.5f;

    private const float Seconds = 1.5f, HopSeconds = 0.3f, InSeconds = 0.35f, High = 0.45f;

    /// <summary>So small she fits through the door, which is so high and so far before its middle; she hops from a place before its steps.</summary>
    private const float AtDoor = 0.35f, DoorHigh = 0.13f, DoorAhead = 0.32f, StepsAhead = 0.62f;

    /// <summary>So many degrees it rocks to each side, so fast.</summary>
    private const float Rocks = 7, Pace = 19;

    /// <summary>What flies out, when, and how far aside: it lands before the winners.</summary>
    private static readonly (string What, float At, float Aside, float Size)[] Things = [("wet_boot", 0.3f, -0.75f, 0.45f), ("wet_boot", 0.6f, 0.6f, 0.45f), ("rubber_duck", 0.95f, -0.4f, 0.35f)];

    private const float FliesSeconds = 0.6f, FliesHigh = 0.9f, Before = 0.75f, Over = 720;

    private readonly List<(SceneObject Thing, float At, Vector3 To)> flying = [];
    private ModelRenderer hut = null!, she = null!;
    private Vector3 place, size;
    private Quaternion stands;
    private float begun;
    private int thrown;
    private bool isIn, hasCheered;

    public static GetsChanged Begin(ModelRenderer hut, ModelRenderer she)
    {
        var made = hut.Object.AddComponent<GetsChanged>();
        (made.hut, made.she, made.place, made.size, made.stands, made.begun) = (hut, she, she.Object.Position, she.Object.LocalScale, hut.Object.Rotation, Time.RealSeconds + Waits);
        return made;
    }

    /// <summary>The world holds its breath meanwhile, so this goes by the player's clock.</summary>
    protected override void OnFrame()
    {
        var (age, tall) = (Time.RealSeconds - begun - HopSeconds - InSeconds, ThirdCamera.HeightOf(hut.Object));
        var towardsUs = -(ThirdCamera.instance.Alive()?.IntoPicture ?? Vector3.UnitZ);
        var door = hut.Foot + towardsUs * (tall * DoorAhead) + Vector3.UnitY * (tall * DoorHigh);
        var steps = (hut.Foot + towardsUs * (tall * StepsAhead)) with { Y = place.Y };
        she.Enabled = age < 0 || age > Seconds;
        if (age < 0)
        {
            Hop(Math.Max(0, age + HopSeconds + InSeconds));
            return;
        }

        if (!isIn)
        {
            isIn = true;
            Rolling.Dust(door);
            FightSounds.Tell("bump", CharacterManager.playerCS);
        }

        for (; thrown < Things.Length && Things[thrown].At < age; thrown++)
        {
            var (what, at, aside, large) = Things[thrown];
            flying.Add((new SceneObject(what, Object.Parent) { Position = door, LocalScale = new Vector3(large) }.LookLike(what), at, hut.Foot + towardsUs * Before - Maths.RightOf(towardsUs) * aside));
            FightSounds.Tell("slips", CharacterManager.playerCS);
        }

        foreach (var (thing, at, to) in flying)
        {
            var gone = Math.Min(1, (age - at) / FliesSeconds);
            thing.Position = Maths.Arc(door, to, FliesHigh, gone);
            thing.Angles = new Vector3(Over * gone, 0, 0);
        }

        hut.Object.Rotation = stands * Maths.Turn(age < Seconds ? Rocks * MathF.Sin(age * Pace) : 0, Vector3.UnitZ);
        if (age < Seconds)
            return;
        var left = HopSeconds + InSeconds - (age - Seconds);
        Hop(Math.Max(0, left));
        if (left <= 0 && !hasCheered)
        {
            hasCheered = true;
            she.Act("hurray");
            Rolling.Dust(place);
        }

        Enabled = left > -IsSeen;

        void Hop(float since)
        {
            var through = Math.Clamp((since - HopSeconds) / InSeconds, 0, 1);
            she.Object.Position = since < HopSeconds ? Maths.Arc(place, steps, High, since / HopSeconds) : Maths.Arc(steps, door, High, through);
            she.Object.LocalScale = size * Maths.Lerp(1, AtDoor, through);
        }
    }
}
