using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

public static partial class BattleUtil
{
    /// <summary>Where the interface shows what belongs to a point of the world; zero without a camera.</summary>
    public static Vector3 WorldToScreenPoint(Vector3 target)
    {
        if (Camera.Main is not { } camera || UiRoot.Current == null)
            return Vector3.Zero;
        var point = camera.ToScreen(target);
        return ScreenSpace.ToWorld(new Vector2(point.X, point.Y));
    }

    /// <summary>Whether the player's camera has a point before it.</summary>
    public static bool IsInView(Vector3 target) =>
        Camera.Main is { } camera && camera.ToViewport(target) is { X: >= 0 and <= 1, Y: >= 0 and <= 1, Z: > 0 };

    /// <summary>The middle of somebody's breast as one sees them, whatever they are about.</summary>
    public static Vector3 ChestOf(CharacterState unit) => unit.GetComponent<ModelRenderer>()?.DrawnAt(Bone.Chest).Translation ?? unit.Object.Position;
}
