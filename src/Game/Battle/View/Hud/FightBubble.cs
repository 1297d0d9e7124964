using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What people call out in a fight stands in a small bubble over their head: one at a time, for a moment. It lies on no button, no boss's face, nor on what he has on his head, not on what there is to go for or to strike, and never on the player's hero;
/// where there is no room for it, and of whoever isn't in the picture, nothing is heard.
/// </summary>
public sealed class FightBubble : Component
{
    /// <summary>Nobody reads so few letters for longer than this; of long words each letter takes its time.</summary>
    private const float Seconds = 2, SecondsALetter = 0.05f;

    /// <summary>What is shouted is so many times as large.</summary>
    private const int Louder = 3;

    /// <summary>How long a line may be, and what is free around the words; how far the tail reaches out of the plate and into it, and how near to its corners it may stand.</summary>
    private const float Widest = 220, Border = 14, Edge = 9, Tail = 11, Within = 3, Corner = 20;

    /// <summary>What is free at the edges of the picture, and over heads.</summary>
    private const float Margin = 8, OverHead = 4;

    /// <summary>It follows a head smoothly, so that nobody has to read what jumps, but is never further behind than this: it goes along with whoever leaps.</summary>
    private const float Follows = 14, MostBehind = 24;

    /// <summary>Whoever has no room as they begin to speak, because they still fly or fall, waits for it so long.</summary>
    private const float FindsRoom = 0.8f, Least = 1;

    /// <summary>Where it may stand, in widths: over the head, or beside it.</summary>
    private static readonly (float Aside, bool IsBeside)[] Places = [(0, false), (0.35f, false), (-0.35f, false), (0.5f, true), (-0.5f, true)];

    /// <summary>Whoever has just said something doesn't say it again, however often it happens.</summary>
    private const float Repeats = 4;

    private readonly FightLines lines = new();
    private readonly Dictionary<(SceneObject, string), (float At, FightLine Line)> said = [];
    private Vector2 seen;
    private int place, spoken;

    public Widget plate, tail;
    public Label words;

    /// <summary>What is said just now.</summary>
    public static FightLine? Standing => SceneUIManager.instance.Alive()?.Speech.Alive()?.lines.Standing;

    /// <summary>Where words lie over the picture just now, and how large they are.</summary>
    public static (Vector2 Middle, Vector2 Size) Room => SceneUIManager.instance.Alive()?.Speech.Alive() is { plate: { Object.ActiveInTree: true } plate }
        ? (ScreenSpace.FromWorld(plate.Object.Position), new Vector2(plate.Width, plate.Height)) : default;

    internal FightLine Say(SceneObject speaker, string text, float seconds, Func<bool>? holds, bool isLoud)
    {
        if (said.TryGetValue((speaker, text), out var last) && Time.Seconds - last.At is >= 0 and < Repeats && ThirdCamera.instance.Alive()?.Fallen == null) // last words are said whole
            return last.Line;
        lines.Hush(speaker);
        var urgency = speaker.GetComponent<CharacterState>() is { state: Modestatus.Boss } || speaker.Tag == CrowdAct.GuestInCrowd ? Urgency.Boss : Urgency.Speech;
        var line = lines.Add(new FightLine(urgency, text, Math.Min(seconds, Math.Max(Seconds, text.Length * SecondsALetter))) { Speaker = speaker, Holds = holds, IsLoud = isLoud });
        said[(speaker, text)] = (Time.Seconds, line);
        return line;
    }

    protected override void OnLateFrame()
    {
        var isNew = lines.Turn(DeedLine.IsUnread || FightWords.Standing is { IsUnread: true });
        if (isNew)
            plate.Object.Active = false; // each comes anew
        if (lines.Standing is not { Speaker: { } speaker } line || Camera.Main is not { } camera)
            return;
        if (isNew)
        {
            spoken = spoken == 0 ? words.FontSize : spoken;
            words.FontSize = line.IsLoud ? Louder * spoken : spoken;
            FightWords.Write(words, line.Text, Widest);
            plate.Resize(words.PrintedSize.X + 2 * Border, words.Height + 2 * Edge);
            place = 0;
            SceneUIManager.instance.Alive()?.Plates.LookAgain(); // a guest's bar comes with his first words
        }

        if (Put(speaker, camera, isNew || !plate.Object.Active) || line.Shown < Least && plate.Object.Active && (StaysThere(speaker) || Put(speaker, camera, isNew, isLoose: true)))
            plate.Object.Active = true;
        else if (plate.Object.Active || line.Shown > FindsRoom)
            line.End();
    }

    /// <summary>What has just been said stays where it was for a moment, if there is no room any more: so short it would be a flicker. Never over the face that says it.</summary>
    private bool StaysThere(SceneObject speaker) => speaker.Alive() is { ActiveInTree: true } && Room is var (middle, size) && !PlateRoom.HidesHero(middle - size / 2, middle + size / 2)
        && !new PlateRoom.Area(middle - size / 2, middle + size / 2).Meets(PlateRoom.FaceOf(speaker, PlateRoom.BodyOf(speaker)), 0);

    /// <summary>Finds room for it, first where it stands already. Tells whether there is any.</summary>
    /// <param name="isLoose">Over a bar, or what there is to go for, rather than nowhere.</param>
    private bool Put(SceneObject speaker, Camera camera, bool isNew, bool isLoose = false)
    {
        if (speaker.Alive() is not { ActiveInTree: true })
            return false; // gone home in the midst of it
        var isFall = ThirdCamera.instance.Alive()?.Fallen != null;
        var body = PlateRoom.BodyOf(speaker);
        var isLarge = speaker.GetComponent<CharacterState>() is { state: Modestatus.Boss };
        var face = PlateRoom.FaceOf(speaker, body);
        if (isFall && !isNew && Room is var (at, size) && !new PlateRoom.Area(at - size / 2, at + size / 2).Meets(face, 0))
            return true; // there the picture rests, and so do last words, unless he has sat up into them
        var head = isLarge ? new Vector2((face.Low.X + face.High.X) / 2, body.High.Y) : new Vector2((body.Low.X + body.High.X) / 2, body.High.Y);
        if (camera.ToViewport(speaker.Position).Z <= 0 || head.X < 0 || head.X > Input.ScreenWidth || head.Y < 0 || body.Low.Y > Input.ScreenHeight)
            return false;
        var half = new Vector2(plate.Width, plate.Height) / 2;
        var reach = Math.Max(half.X - Corner, 0); // a single word leaves the tail no way to go
        var boss = GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } guest && (isFall || !guest.isDie) ? PlateRoom.FaceOf(guest.Object, PlateRoom.BodyOf(guest.Object)) : default;
        var carries = isLarge && speaker.GetComponent<Boss_AI>() is { RoomAbove: > 0 }; // what is over his head is what he speaks of
        for (var i = 0; i < Places.Length; i++)
        {
            var next = (place + i) % Places.Length;
            var (aside, isBeside) = Places[next];
            if (!isBeside && carries)
                continue;
            var middle = isBeside ? new Vector2(aside > 0 ? face.High.X + Tail + half.X : face.Low.X - Tail - half.X, (face.Low.Y + face.High.Y) / 2)
                : head + new Vector2(aside * plate.Width, OverHead + Tail + half.Y);
            if (!IsFree(new PlateRoom.Area(middle - half, middle + half), speaker, boss, isLoose))
                continue;
            var behind = isNew || next != place ? Vector2.Zero : (seen - middle) * MathF.Exp(-Follows * Time.Delta);
            seen = middle + behind * Math.Min(1, MostBehind / Math.Max(behind.Length(), 1));
            place = next;
            plate.Object.Position = ScreenSpace.ToWorld(seen) with { Z = plate.Object.Position.Z };
            tail.Object.LocalAngles = new Vector3(0, 0, isBeside ? aside > 0 ? -90 : 90 : 0);
            tail.Object.LocalPosition = isBeside ? new Vector3(aside > 0 ? Within - half.X : half.X - Within, 0, 0)
                : new Vector3(Math.Clamp(head.X - seen.X, -reach, reach), Within - half.Y, 0);
            return true;
        }

        return false;
    }

    private static bool IsFree(PlateRoom.Area room, SceneObject speaker, PlateRoom.Area boss, bool isLoose) =>
        room.Low.X > Margin && room.Low.Y > Margin && room.High.X < Input.ScreenWidth - Margin && room.High.Y < Input.ScreenHeight - Margin && !room.Meets(boss, 0)
        && (CharacterManager.playerCS.Alive()?.Object == speaker || !PlateRoom.HidesHero(room.Low, room.High)) && (isLoose || !PlateRoom.HidesGoal(room.Low, room.High, speaker) && SceneUIManager.instance.Alive()?.Plates.IsTaken(room) != true);
}
