using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What somebody says in a fight, over their head, or beside it where the player's hero stands behind the words.</summary>
public sealed class TaskBubbleItem : Component
{
    private const float UsualHeight = 1.1f, LyingHeight = 0.4f, OverBars = 0.35f;

    /// <summary>So quickly words move to where there is room, in a second: a share of the way.</summary>
    private const float Haste = 10;

    /// <summary>Further away they are at once: on their way they would lie over the fight.</summary>
    private const float Leap = 60;

    /// <summary>Around the words.</summary>
    private const float Border = 16, Edge = 12;

    /// <summary>Room for a boss's arms.</summary>
    private const float FromCheek = 44;

    /// <summary>Where there is no room at a boss his words stand near his name.</summary>
    private static readonly Vector2 UnderName = new(Input.ScreenWidth / 2f, 590);

    public Label? label;

    private SceneObject? speaker;

    private Vector2? place;

    /// <summary>Makes a plate that stands on its lower edge as large as its words need.</summary>
    public static void Wrap(Widget plate, Label words)
    {
        plate.Resize(words.PrintedSize.X + 2 * Border, words.Height + 2 * Edge);
        words.Object.LocalPosition = words.Object.LocalPosition with { Y = plate.Height / 2 };
    }

    /// <summary>Whose words are heard before all others'.</summary>
    public static bool IsBoss(SceneObject who) => who.GetComponent<CharacterState>() is { state: Modestatus.Boss };

    /// <summary>A boss says it.</summary>
    public bool IsOfBoss => speaker != null && IsBoss(speaker);

    /// <summary>Shows it for a while, then it is gone.</summary>
    public void DialogBubble(SceneObject target, string text, float time)
    {
        speaker = target;
        label!.Text = text;
        Wrap(GetComponent<Widget>()!, label);
        Follow();
        Object.Destroy(time);
    }

    protected override void OnLateFrame()
    {
        if (speaker == null)
            Object.Destroy();
        else
            Follow();
    }

    /// <summary>A boss's words never lie on him: they stand at his cheek, on the side where the player's hero isn't.</summary>
    private static Vector2 BesideHead(SceneObject boss, Vector2 size)
    {
        var (low, high) = PlateRoom.BodyOf(boss);
        var isLeft = CharacterManager.playerCS.Alive() is { } hero && Camera.Main is { } camera && camera.ToScreen(hero.Object.Position).X > (low.X + high.X) / 2;
        var away = size.X / 2 + FromCheek;
        return new Vector2(isLeft ? low.X - away : high.X + away, high.Y - size.Y);
    }

    private static bool IsInPicture(Vector3 point) => point is { X: > 0, Y: > 0, Z: > 0 } && point.X < Input.ScreenWidth && point.Y < Input.ScreenHeight;

    private void Follow()
    {
        if (speaker == null || Camera.Main is not { } camera || SceneUIManager.instance.Alive() is not { } screen)
            return;
        var plate = GetComponent<Widget>()!;
        var foot = speaker.GetComponent<ModelRenderer>() is { } body ? body.Foot : speaker.Position; // where one sees them stand
        var isLying = speaker.GetComponent<CharacterState>() is { isDie: true };
        var head = camera.ToScreen(foot + new Vector3(0, (isLying ? LyingHeight : ThirdCamera.HeightOf(speaker) is > 0 and var height ? height : UsualHeight) + OverBars, 0));
        var size = new Vector2(plate.Width, plate.Height);
        Vector2? found = IsOfBoss || IsInPicture(camera.ToScreen(foot)) || !isLying && IsInPicture(head)
            ? screen.Plates.Find(Object, speaker, IsOfBoss ? BesideHead(speaker, size) : new Vector2(head.X, head.Y + plate.Height / 2), size)
            : null; // words without their speaker seem to be somebody else's
        if (found is null && IsOfBoss)
            found = screen.Plates.Find(Object, speaker, UnderName, size);
        plate.Alpha = label!.Alpha = found is null ? 0 : 1;
        if (found is not { } there)
        {
            place = null;
            return;
        }

        place = place is { } here && Vector2.Distance(here, there) < Leap ? here + (there - here) * Math.Min(1, Haste * Time.RealDelta) : there;
        Object.Position = ScreenSpace.ToWorld(place.Value - new Vector2(0, plate.Height / 2)) with { Z = Object.Parent?.Position.Z ?? 0 };
    }
}
