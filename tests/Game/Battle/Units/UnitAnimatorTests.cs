/*
 * Checks the state machine that UnitAnimator builds from a model's pose clips: which state follows
 * which parameters, which events lie in the clips, and which units share a machine. The
 * constructor makes one model with empty meshes and six short clips. Unit puts it on a template
 * and returns the animator of a copy, Set changes parameters, and the Host moves time forward.
 * Expected states depend on both the clip lengths and the seconds run.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class UnitAnimatorTests : IDisposable
{
    private readonly Host host = new(null, new AnimationRoom());
    private readonly Model model;

    public UnitAnimatorTests()
    {
        var mesh = new Mesh(Vector3.Zero, 1, [], []);
        var clips = new (string Name, bool Loops, float Length)[]
            { ("idle", true, 2.4f), ("run", true, 0.56f), ("attack", false, 1.2f), ("hurt", false, 0.45f), ("down", false, 0.6f), ("victory", false, 0.35f) };
        // Gives each clip keys at its start, at 40 percent and at its end, with the middle one
        // flagged. For "attack" that is 0, 0.48 and 1.2 seconds.
        model = new Model(new Skeleton(new Vector3[Skeleton.BoneCount]), new Pose(), mesh, mesh,
            clips.Select(c => new PoseClip(c.Name, c.Loops, new PoseKey(new Pose(), 0), new PoseKey(new Pose(), c.Length * 0.4f, true), new PoseKey(new Pose(), c.Length))));
    }

    public void Dispose() => host.Dispose();

    /// <summary>Each step sets parameters ("Speed=1", "Hit") and says which state follows, after some seconds.</summary>
    [Theory]
    [InlineData("Speed=1 0.3 Run, Speed=0 0.3 Idle")]
    [InlineData("Prepare=1 0.3 Prepare, Speed=1 0.3 Run, Speed=0 0.3 Prepare, Prepare=0 0.3 Idle")]
    [InlineData("Prepare=1 0.3 Prepare, Attack=1 0.3 Attack1, Attack=2 0.3 Attack2, Attack=0 0.3 Attack2, Prepare=1 1.5 Prepare")]
    [InlineData("Attack=5 0.3 Attack5, Attack=1 0.3 Attack1, Attack=0,Speed=1 0.3 Run")]
    [InlineData("Speed=1 0.3 Run, Skill2 0.3 Skill2, Speed=0 2 Idle")]
    [InlineData("Hit 0.2 Hit, Hit 0.4 Hit, Speed=0 0.5 Idle")]
    [InlineData("Die 1 Die, reborn,Prepare=1 0.3 Prepare")]
    [InlineData("Die 1 Die, Hit 0.5 Die")]
    [InlineData("Init 0.3 Init, Speed=0 1 Idle, Appeared 0.3 Chuchang, Speed=0 2 Idle")]
    [InlineData("isRiding=1 0.3 Ride, isRiding=0 0.3 Idle, Gather=1 3 Gather, Gather=0 0.3 Idle")]
    [InlineData("Control=1,Hit 1 Control, Control=0 0.5 Idle")]
    public void Fighters_go_from_state_to_state(string story)
    {
        // Steps are split at a comma with a blank, changes within a step at a bare comma.
        // "Attack=0,Speed=1 0.3 Run" thus sets two parameters at once, runs 0.3 seconds and
        // expects Run. A step that only lets time pass still needs a change, such as Speed=0.
        var unit = Unit(UnitKind.Fighter);
        foreach (var step in story.Split(", "))
        {
            var words = step.Split(' ');
            foreach (var change in words[0].Split(','))
                Set(unit, change);
            host.Run(float.Parse(words[1]));
            // Checked after each step, so a wrong state in the middle of a story fails even if the
            // end would be right.
            Assert.Equal(words[2], unit.Current().State!.Name);
        }
    }

    [Fact]
    public void Every_strike_is_cast_once_before_it_hits()
    {
        var clips = Unit(UnitKind.Fighter).Machine!.Clips.Where(c => c.Name.StartsWith("Attack") || c.Name.StartsWith("Skill")).ToList();
        // The count guards the loop below, which would pass without checking anything if the name
        // filter found no clip.
        Assert.Equal(14, clips.Count);
        foreach (var clip in clips)
        {
            // Assert.Single fails on none as well as on two, and returns the one event, whose time
            // is then compared.
            var cast = Assert.Single(clip.Events, e => e.Operation == "Attack");
            var hit = Assert.Single(clip.Events, e => e.Operation == "HitAction");
            Assert.True(cast.Time < hit.Time && hit.Time < clip.Length);
            // The cast names its skill in lower case. The clip named plain "Attack" is the
            // exception and casts "attack1".
            Assert.Equal(clip.Name == "Attack" ? "attack1" : clip.Name.ToLowerInvariant(), cast.Text);
        }
    }

    [Fact]
    public void A_clip_that_knows_its_moments_casts_leaps_and_hits_at_them()
    {
        // The last key sets the length of 1.5 seconds. The moments below are given outright, so
        // the expected events carry exactly their times.
        PoseKey[] keys = [new(new Pose(), 0), new(new Pose(), 0.8f, true), new(new Pose(), 1.5f)];
        var leap = new PoseClip("skill4", false, keys)
        {
            Moments = [new(PoseDeed.Cast, 0.25f), new(PoseDeed.Leap, 0.3f), new(PoseDeed.Land, 0.75f), new(PoseDeed.Hit, 0.8f),
                new(PoseDeed.Shake, 0.8f, 5)],
        };
        var template = SceneObject.NewTemplate("unit");
        // Adds the new clip to those of the shared model in a second model, so the other clips
        // remain at hand when the machine is built.
        template.AddComponent<ModelRenderer>().Model = new Model(model.Skeleton, model.Stance, model.Fine, model.Plain, [.. model.Clips.Values, leap]);
        template.AddComponent<UnitAnimator>();
        var clip = template.Copy().GetComponent<UnitAnimator>()!.Machine!.Clips.Single(c => c.Name == "Skill4");

        Assert.Equal(1.5f, clip.Length);
        // Leap and Land both become JumpDelegate and are told apart by the number, 0 and 1. The 5
        // of the shake is handed on as its number. Sound and quartz events are filtered out
        // because they are not part of this comparison.
        Assert.Equal([("Attack", 0.25f, 0), ("JumpDelegate", 0.3f, 0), ("JumpDelegate", 0.75f, 1), ("HitAction", 0.8f, 0),
            ("ShakeAction", 0.8f, 5)],
            clip.Events.Where(e => e.Operation is not ("PlayMusic" or "QuartzAction")).Select(e => (e.Operation, e.Time, e.Number)));
        // Counts from the end of the unfiltered list, so an event added at the end of a clip
        // shifts this check.
        Assert.Equal("skill4", clip.Events[^2].Text);
    }

    [Fact]
    public void Alike_units_share_a_machine_and_companions_have_their_own_layer()
    {
        // Each call of Unit makes its own template, so the shared machine can't come from a common
        // template; what the two have in common is the model and the kind.
        Assert.Same(Unit(UnitKind.Fighter).Machine, Unit(UnitKind.Fighter).Machine);
        var pet = Unit(UnitKind.Companion);
        // LayerIndex answers -1 for a layer that the machine lacks. A companion has BaseCw as
        // layer 0 and no Base.
        Assert.Equal((0, -1), (pet.LayerIndex("BaseCw"), pet.LayerIndex("Base")));
        Set(pet, "Run=1");
        host.Run(0.3f);
        Assert.True(pet.Current().Is("BaseCw.Run"));
        Assert.Equal(1, Unit(UnitKind.Person).LayerIndex("BaseNpc"));
    }

    /// <summary>
    /// A bare word sets a trigger, and a word with a value sets a whole number: "Hit" fires Hit,
    /// "Attack=2" sets Attack to 2.
    /// </summary>
    private static void Set(Animator unit, string change)
    {
        var parts = change.Split('=');
        if (parts.Length == 1)
            unit.SetTrigger(parts[0]);
        else
            unit.SetInt(parts[0], int.Parse(parts[1]));
    }

    /// <summary>
    /// Model and kind are set on the template before it is copied, so the copy has both from its
    /// beginning.
    /// </summary>
    private UnitAnimator Unit(UnitKind kind)
    {
        var template = SceneObject.NewTemplate("unit");
        template.AddComponent<ModelRenderer>().Model = model;
        template.AddComponent<UnitAnimator>().Kind = kind;
        return template.Copy().GetComponent<UnitAnimator>()!;
    }
}
