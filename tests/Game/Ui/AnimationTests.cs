/*
 * Checks the interface animations by running the host to chosen moments and reading the values on
 * the objects. Animated builds a sprite with a GoAnim, and the tests then add containers to its
 * stacks, which describe what moves or fades.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class AnimationTests : IDisposable
{
    private readonly Screen screen = new();

    public void Dispose() => screen.Dispose();

    [Fact]
    public void An_animation_waits_plays_and_waits_again()
    {
        var thing = Animated(out var anim);
        // Both ends of the interval are 2, so the wait is exactly 2 seconds. The thing rests at 5
        // until then, is about halfway at 2.5 seconds, and is back at 5 by 3.2.
        anim.AnimStack_Transform.Add(new TransformAnimContainer { Interval = new Vector2(2), Position1 = new Vector3(100, 0, 0) });
        screen.Host.Run(1.9f);
        Assert.Equal(5, thing.LocalPosition.X);
        screen.Host.Run(0.6f);
        Assert.InRange(thing.LocalPosition.X, 40, 70);
        screen.Host.Run(0.7f);
        Assert.Equal(5, thing.LocalPosition.X);
        anim.PlayReverse();
        anim.PlayReverse();
        // Each call turns the direction round, so two of them restore the time scale of 1.
        Assert.Equal(1, anim.TimeScale);
    }

    [Fact]
    public void A_looping_animation_stops_after_its_last_play_and_fades_by_its_curve()
    {
        var thing = Animated(out var anim);
        // The curve reaches 1 halfway and stays there, so the sprite must be fully opaque at 0.75
        // seconds. After two plays the value may no longer change, whatever it ended on.
        anim.AnimStack_Material.Add(new MaterialAnimContainer
        {
            ValueId = "_Opacity", ValueFloat1 = 1, Loop = true, MaxPlayCount = 2, Interpolation = Curve.Straight((0, 0), (0.5f, 1), (1, 1)),
        });
        screen.Host.Run(0.75f);
        Assert.Equal(1, thing.GetComponent<Sprite>()!.Alpha);
        screen.Host.Run(2);
        var last = thing.GetComponent<Sprite>()!.Alpha;
        screen.Host.Run(0.3f);
        Assert.Equal(last, thing.GetComponent<Sprite>()!.Alpha);
    }

    [Fact]
    public void A_copy_keeps_its_curves()
    {
        var template = TemplateLoader.Build(Screen.Node("Thing", "FadeTween"), "test");
        // The peak of 3 lies outside the range from 0 to 1, so finding it in the copy shows that
        // the curve itself came along.
        template.GetComponent<FadeTween>()!.Curve = Curve.Straight((0, 0), (0.5f, 3), (1, 1));
        Assert.Equal(3, template.Copy(screen.Root).GetComponent<FadeTween>()!.Curve.At(0.5f));
    }

    [Fact]
    public void A_wheel_shows_cells_of_its_sheet()
    {
        var wheel = screen.Make(Screen.At(0, 0, Screen.Node("Wheel", "Anim_SlotWheel"), Screen.Node("0", "Picture"))).GetComponent<Anim_SlotWheel>()!;
        wheel.m_slotWedges = [wheel.Object.GetChild(0)];
        // Cell 6 is column 2 of row 1 in a sheet of 4 columns and 8 rows, hence 2 × 0.25 and -1 ×
        // 0.125.
        wheel.SetWedgeIcon(0, 6);
        // There is no wedge 5. The call has to do nothing and leave wedge 0 as it was.
        wheel.SetWedgeIcon(5, 1);
        Assert.Equal(new Vector2(0.5f, -0.125f), wheel.Object.GetChild(0).GetComponent<Picture>()!.TextureOffset);
    }

    private SceneObject Animated(out GoAnim anim)
    {
        var thing = screen.Make(Screen.At(5, 0, Screen.Node("Thing", "Sprite", "GoAnim")));
        anim = thing.GetComponent<GoAnim>()!;
        return thing;
    }
}
