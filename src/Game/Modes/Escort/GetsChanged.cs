using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>"Then it's my turn! Don't look": in the last picture she hops into the bathing machine and slams its door, it rocks, what she had on flies out of it, and out she hops to her place beside it.</summary>
internal sealed class GetsChanged : Component
{
    private const float Seconds = 1.9f, HopSeconds = 0.45f, High = 0.7f;

    /// <summary>So many degrees it rocks to each side, so fast.</summary>
    private const float Rocks = 7, Pace = 19;

    /// <summary>What flies out, when, and how far aside: it lands before the winners.</summary>
    private static readonly (string What, float At, float Aside, float Size)[] Things = [("wet_boot", 0.45f, -0.75f, 0.45f), ("wet_boot", 0.8f, 0.6f, 0.45f), ("rubber_duck", 1.25f, -0.4f, 0.35f)];

    private const float FliesSeconds = 0.6f, FliesHigh = 0.9f, Before = 0.75f, Over = 720, Door = 0.5f;

    private readonly List<(SceneObject Thing, float At, Vector3 To)> flying = [];
    private ModelRenderer hut = null!, she = null!;
    private Vector3 place;
    private Quaternion stands;
    private float begun;
    private int thrown;
    private bool isIn;

    public static void Begin(ModelRenderer hut, ModelRenderer she)
    {
        var made = hut.Object.AddComponent<GetsChanged>();
        (made.hut, made.she, made.place, made.stands, made.begun) = (hut, she, she.Object.Position, hut.Object.Rotation, Time.RealSeconds);
    }

    /// <summary>The world holds its breath meanwhile, so this goes by the player's clock.</summary>
    protected override void OnFrame()
    {
        var age = Time.RealSeconds - begun - HopSeconds;
        var door = hut.Foot + Vector3.UnitY * (ThirdCamera.HeightOf(hut.Object) * Door);
        if (age < 0)
        {
            she.Object.Position = Maths.Arc(place, door with { Y = place.Y }, High, 1 + age / HopSeconds);
            return;
        }

        if (!isIn)
        {
            (isIn, she.Enabled) = (true, false);
            Rolling.Dust(hut.Foot);
            FightSounds.Tell("bump", CharacterManager.playerCS);
        }

        var towardsUs = -(ThirdCamera.instance.Alive()?.IntoPicture ?? Vector3.UnitZ);
        for (; thrown < Things.Length && Things[thrown].At < age; thrown++)
        {
            var (what, at, aside, size) = Things[thrown];
            flying.Add((new SceneObject(what, Object.Parent) { Position = door, LocalScale = new Vector3(size) }.LookLike(what), at, hut.Foot + towardsUs * Before - Maths.RightOf(towardsUs) * aside));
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
        she.Enabled = true;
        var hop = Math.Min(1, (age - Seconds) / HopSeconds);
        she.Object.Position = Maths.Arc(door with { Y = place.Y }, place, High, hop);
        if (hop < 1)
            return;
        she.Act("hurray");
        Rolling.Dust(place);
        Enabled = false;
    }
}
