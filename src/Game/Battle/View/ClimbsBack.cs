using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whoever was shot out of somebody (<see cref="Salute"/>) leaps back into him for the last picture, and looks out there: so all of them are in it, large, and none hides another.</summary>
internal sealed class ClimbsBack : Component
{
    private const float Seconds = 0.55f, Next = 0.12f, High = 1.3f;

    private ModelRenderer bearer = null!;
    private Stuck seat = null!;
    private Vector3 from;
    private float begins = float.MaxValue, size, stood;

    /// <param name="small">Their size as part of him.</param>
    public static void Await(ModelRenderer who, ModelRenderer bearer, float small)
    {
        var made = who.Object.AddComponent<ClimbsBack>();
        (made.bearer, made.seat, made.size) = (bearer, who.GetComponent<Stuck>()!, small);
    }

    /// <param name="place">Whose turn it is.</param>
    public void Begin(int place)
    {
        Object.SetParent(bearer.Object, Keep.World);
        (from, stood, begins) = (Object.Position, Object.LocalScale.Y, Time.RealSeconds + place * Next);
    }

    protected override void OnFrame()
    {
        if (Time.RealSeconds < begins)
            return;
        var share = Math.Min(1, (Time.RealSeconds - begins) / Seconds);
        Object.LocalScale = new Vector3(Maths.Lerp(stood, size, share));
        Object.Position = Maths.Arc(from, seat.Place, High, share);
        if (share < 1)
            return;
        FightSounds.Tell("spring", CharacterManager.playerCS);
        seat.Enabled = true;
        Destroy();
    }
}
