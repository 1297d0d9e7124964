/*
 * Throw sets a randomly picked model at the starting point and hands it its guest; OnFrame then
 * carries it along an arc, and on landing it shows an effect, costs the guest a little health and
 * destroys itself.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is left of the supper flies at a guest who is out of breath.</summary>
internal sealed class Leftovers : Component
{
    private const float Seconds = 0.55f, High = 1.1f, Shoulder = 0.8f, Share = 0.004f, Size = 1.4f, Turns = 540, LookSeconds = 1;

    private static readonly string[] Things = ["cake", "cup"];

    private CharacterState guest = null!;
    private Vector3 from;
    private float share;

    public static void Throw(Vector3 from, CharacterState guest)
    {
        var made = new SceneObject("Leftovers", guest.Object.Parent) { Position = from, LocalScale = new Vector3(Size) };
        made.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + Things[Looks.Range(0, Things.Length)]);
        var thrown = made.AddComponent<Leftovers>();
        (thrown.guest, thrown.from) = (guest, from + Vector3.UnitY * Shoulder);
    }

    protected override void OnFrame()
    {
        // A guest who dies during the flight is not hit: the thing vanishes without effect or
        // damage.
        if (guest == null || guest.isDie)
        {
            Object.Destroy();
            return;
        }

        // Capped at 1, so the last step ends the arc exactly; 0.275 seconds make half the way.
        share = Math.Min(1, share + Time.Delta / Seconds);
        // Aimed anew each frame, at half the guest's height, so it still meets one who moves.
        var to = guest.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(guest.Object) / 2;
        Object.Position = Maths.Arc(from, to, High, share);
        Object.LocalAngles = new Vector3(Turns * share, 0, Turns / 2 * share);
        if (share < 1)
            return;
        EffectPool.Instance.Show("Effect/Prefabs/Gear/teacup", guest.Object.Position, LookSeconds);
        // A positive amount takes health, and the cast drops fractions: 1100 maxHp loses 4, below
        // 250 nothing.
        guest.Hp((int)(Share * guest.maxHp), HUDType.DamagePlayer, false, CharacterManager.Steered, false);
        Object.Destroy();
    }
}
