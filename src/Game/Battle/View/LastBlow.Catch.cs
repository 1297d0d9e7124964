using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What he would never let go of flies up as he is struck. He sits there and looks up, and it comes down on him, whole.
internal sealed partial class LastBlow
{
    /// <summary>So long after he has come down he has it again.</summary>
    private const float Awaits = 0.5f;

    /// <summary>As he is struck it jumps so high off its plate, and then hangs over him, first so many paces behind; and it is so high itself.</summary>
    private const float Jumps = 0.16f, HangsOver = 0.5f, Behind = 1.5f, CakeHigh = 0.25f;

    /// <summary>Where it stands, seen from his hips, and how high that is when he sits.</summary>
    private static readonly Vector3 OnPlate = new(0, 0.21f, -0.02f);
    private const float PlateHigh = 0.35f;

    private SceneObject? cake;
    private Vector3 cakeFrom;

    /// <summary>His cake is in the air, or will be.</summary>
    private bool AwaitsCake => shot.Catches != null && (!hasLanded || cake != null);

    private Vector3 OverPlate(Vector3 foot, float higher) => foot + Vector3.UnitY * ((PlateHigh + HangsOver + higher) * guest!.Object.LocalScale.Y);

    private void LoseCake(ThirdCamera camera)
    {
        if (Resources.Load<Model>("models/keepers_cake") is not { } looks)
            return;
        cakeFrom = PlateAt + Vector3.UnitY * (Jumps * guest!.Object.LocalScale.Y);
        cake = new SceneObject(looks.Name, guest.Object.Parent) { Layer = guest.Object.Layer, Position = cakeFrom, LocalScale = guest.Object.LocalScale };
        var body = cake.AddComponent<ModelRenderer>();
        body.Model = looks;
        body.IsThereAtOnce();
        camera.LetIntoFall(cake);
        Chases.ShowCake(guest, false);
    }

    private Vector3 PlateAt => Vector3.Transform(OnPlate, his!.DrawnAt(Bone.Hips));

    /// <param name="after">Since he began to fall.</param>
    private void DrawCake(ThirdCamera camera, float after)
    {
        if (cake.Alive() is not { } flies)
            return;
        var up = Math.Min(1, after / Falls);
        var over = OverPlate(landing, 0) + camera.IntoPicture * (Behind * (1 - up)); // he turns over before it
        // It is seen on his plate before it is part of him again.
        flies.Position = up < 1 ? Vector3.Lerp(cakeFrom, over, 1 - MathF.Pow(1 - up, 5)) : Vector3.Lerp(over, PlateAt, MathF.Pow(Math.Min(1, (after - Falls + Time.RealDelta) / Awaits), 2));
        flies.Rotation = Maths.Turn(360 * Maths.Smooth(up), Maths.RightOf(way));
        if (after < Rests)
            return;
        CatchCake();
        Rolling.Dust(landing);
        camera.DoShake(Quake);
        FightSounds.Tell("gear-soup", guest);
        Frame(camera, hit + HeroRests, GuestRests, 0); // it comes nearer again
    }

    private void CatchCake()
    {
        if (cake.Alive() is not { } caught)
            return;
        caught.GetComponent<ModelRenderer>()!.Presence = 0; // it goes on as a part of him
        caught.Destroy();
        cake = null;
        Chases.ShowCake(guest!, true);
    }
}
