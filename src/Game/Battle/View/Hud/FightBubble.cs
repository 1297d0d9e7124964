using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What people call out in a fight stands in a small bubble over their head or beside it: one at a time, for a moment. As it comes it chooses the side on which it hides least (<see cref="BubbleRoom"/>).
/// There it stays, floats after the speaker's face, and its tail points to it. Once it hides something all the same it floats to another side if nobody has read it yet, and goes out where there is none.
/// It belongs to a mouth that one sees: of whoever isn't in the picture nothing is heard, and with whoever leaves it their words go out.
/// </summary>
public sealed class FightBubble : Component
{
    /// <summary>Nobody reads so few letters for longer than this; of long words each letter takes its time.</summary>
    private const float Seconds = 2, SecondsALetter = 0.05f;

    /// <summary>What is shouted is so many times as large.</summary>
    private const int Louder = 3;

    /// <summary>How long a line may be, and what is free around the words; how far the tail reaches into the plate, and how near to its corners it may stand.</summary>
    private const float Widest = 220, Border = 14, Edge = 9, Within = 3, Corner = 20;

    /// <summary>What only passes behind it doesn't matter; then it goes out so fast.</summary>
    private const float Passes = 0.2f, GoesOut = 6;

    /// <summary>Whoever isn't in the picture as they begin to speak, because they still fly or run, has so long to get there.</summary>
    private const float ComesIn = 0.8f;

    /// <summary>Nobody gets so far within a frame: the eye looks from elsewhere.</summary>
    private const float Cut = 200;

    /// <summary>Nobody can read what trembles: it floats after whoever speaks like a balloon, so many seconds behind them, and however they nod, stretch and are struck it only goes from so far on. A face that comes up against it pushes it on once it covers so much of it.</summary>
    private const float Floats = 0.13f, Nods = 26, Covers = 0.2f;

    /// <summary>Only a short cry comes again, and not from whoever has just uttered it.</summary>
    private const float Repeats = 4;

    private readonly FightLines lines = new();
    private readonly Dictionary<string, (float At, FightLine Line)> said = [];
    private Vector2 stoodAt, seen;
    private Vector3 pace;
    private int place, spoken;
    private float hidesFor;
    private bool hasMoved, goesOut;

    public Widget plate, tail;
    public Label words;

    /// <summary>What is said just now.</summary>
    public static FightLine? Standing => SceneUIManager.instance.Alive()?.Speech.Alive()?.lines.Standing;

    /// <summary>Nobody says anything, and nobody wants to.</summary>
    public static bool IsFree => SceneUIManager.instance.Alive()?.Speech.Alive() is not { lines.IsFree: false };

    /// <summary>Where words lie over the picture just now, and how large they are.</summary>
    public static (Vector2 Middle, Vector2 Size) Room => SceneUIManager.instance.Alive()?.Speech.Alive() is { plate: { Object.ActiveInTree: true } plate }
        ? (ScreenSpace.FromWorld(plate.Object.Position), new Vector2(plate.Width, plate.Height)) : default;

    /// <summary>Nothing is told twice in a fight, whoever says it: what has to be called out again has several wordings, "ME next! / And ME!", one for each time, and after the last there is silence.</summary>
    internal FightLine Say(SceneObject speaker, string text, float seconds, Func<bool>? holds, bool isLoud)
    {
        var wordings = text.Split(" / ");
        text = Array.Find(wordings, words => !IsTold(words)) ?? wordings[^1];
        if (said.TryGetValue(text, out var last) && IsTold(text) && !(last.Line.IsCry && (last.Line.Speaker != speaker || Time.Seconds - last.At is < 0 or >= Repeats)))
            return last.Line;
        lines.Hush(speaker);
        var urgency = speaker.GetComponent<CharacterState>() is { state: Modestatus.Boss } || speaker.Tag == CrowdAct.GuestInCrowd ? Urgency.Boss : Urgency.Speech;
        var line = lines.Add(new FightLine(urgency, text, Math.Min(seconds, Math.Max(Seconds, text.Length * SecondsALetter))) { Speaker = speaker, Holds = holds, IsLoud = isLoud });
        said[text] = (Time.Seconds, line);
        return line;
    }

    /// <summary>It has been heard, or is about to be. Last words are said whole.</summary>
    private bool IsTold(string text) => said.TryGetValue(text, out var last) && (last.Line.Shown > 0 || !last.Line.IsOver) && ThirdCamera.instance.Alive()?.Fallen == null;

    protected override void OnLateFrame()
    {
        var isNew = lines.Turn(DeedLine.IsUnread || DeedLine.IsUrgent || FightWords.Standing is { IsUnread: true } || HUDAndHPBarManager.IsHeroStruck);
        if (isNew)
            plate.Object.Active = false; // each comes anew
        if (lines.Standing is not { Speaker: { } speaker } line || Camera.Main is not { } camera)
            return;
        if (LastBlow.Beaten is { } beaten && speaker != beaten.Object)
        {
            line.End(); // his last words are the only ones
            plate.Object.Active = false;
            return;
        }

        if (isNew)
        {
            spoken = spoken == 0 ? words.FontSize : spoken;
            words.FontSize = line.IsLoud ? Louder * spoken : spoken;
            FightWords.Write(words, line.Text, Widest);
            plate.Resize(words.PrintedSize.X + 2 * Border, words.Height + 2 * Edge);
            place = 0;
            SceneUIManager.instance.Alive()?.Plates.LookAgain(); // a guest's bar comes with his first words
        }

        if (Put(speaker, camera, isNew || !plate.Object.Active))
            plate.Object.Active = true;
        else if (plate.Object.Active || line.Shown > ComesIn)
            line.End();
    }

    /// <summary>Finds the best room for it.</summary>
    private bool Put(SceneObject speaker, Camera camera, bool isNew)
    {
        if (speaker.Alive() is not { ActiveInTree: true })
            return false; // gone home in the midst of it
        var mouth = MouthOf(speaker, camera);
        if (isNew)
            (stoodAt, pace, goesOut) = (mouth ?? default, default, false);
        plate.Alpha = isNew ? 1 : Maths.MoveTowards(plate.Alpha, goesOut || mouth is null ? 0 : 1, GoesOut * Time.Delta);
        if (goesOut || mouth is not { } speaks)
        {
            Stand(seen + new Vector2(pace.X, pace.Y) * Time.Delta); // after them
            return !isNew && plate.Alpha > 0;
        }

        if (Vector2.Distance(speaks, stoodAt) > Cut)
            return false; // said in another picture
        stoodAt = speaks;
        var isFall = ThirdCamera.instance.Alive()?.Fallen != null;
        var room = new BubbleRoom(speaker, camera, new Vector2(plate.Width, plate.Height), isFall);
        if (isFall && !isNew && Room is var (at, size) && !new PlateRoom.Area(at - size / 2, at + size / 2).Meets(room.Face, 0))
            return true; // there the picture rests, and so do last words, unless he has sat up into them
        Choose(room, isNew);
        Stand(isNew ? room.At(place) : room.InPicture(Floating(room)));
        PointTail(room);
        return true;
    }

    /// <summary>It has a place for as long as it can, and moves on only until it has been read.</summary>
    private void Choose(BubbleRoom room, bool isNew)
    {
        if (isNew)
        {
            place = room.Best();
            (hasMoved, hidesFor) = (false, 0);
            return;
        }

        var hides = room.Hides(place);
        var isHiding = hides >= (hasMoved ? BubbleRoom.OnGoal : BubbleRoom.OnRed); // there is no better side for it: beside a face that moves it is read all the same
        hidesFor = isHiding ? hidesFor + Time.Delta : 0;
        if (hides < BubbleRoom.OnHero && hidesFor <= Passes)
            return;
        var free = room.Best();
        goesOut = lines.Standing is { IsHeardOut: true } || hasMoved && room.Hides(free) >= BubbleRoom.OnGoal;
        (hasMoved, hidesFor) = (true, 0);
        if (goesOut || free == place)
            return;
        place = free;
        (plate.Alpha, pace) = (0, default); // it comes anew over there: on its way it would pass over faces
        Stand(room.At(place));
    }

    /// <summary>After its place, and never into the face beside which it stands.</summary>
    private Vector2 Floating(BubbleRoom room)
    {
        var to = room.At(place);
        var far = Vector2.Distance(seen, to);
        var next = Maths.SmoothDamp(new Vector3(seen, 0), new Vector3(to + (seen - to) * Math.Min(1, Nods / Math.Max(1, far)), 0), ref pace, Floats, Time.Delta);
        var (at, half, cheek) = (new Vector2(next.X, next.Y), plate.Width / 2, Covers * (room.Face.High.X - room.Face.Low.X));
        return BubbleRoom.SideOf(place) switch
        {
            0 => at,
            > 0 => at with { X = Math.Max(at.X, room.Face.High.X - cheek + half) },
            _ => at with { X = Math.Min(at.X, room.Face.Low.X + cheek - half) },
        };
    }

    private void PointTail(BubbleRoom room)
    {
        var (side, half) = (BubbleRoom.SideOf(place), new Vector2(plate.Width, plate.Height) / 2);
        var reach = Vector2.Max(half - new Vector2(Corner), Vector2.Zero); // a single word leaves the tail no way to go
        tail.Object.LocalAngles = new Vector3(0, 0, -90 * side);
        tail.Object.LocalPosition = side != 0 ? new Vector3(side * (Within - half.X), Math.Clamp((room.Face.Low.Y + room.Face.High.Y) / 2 - seen.Y, -reach.Y, reach.Y), 0)
            : new Vector3(Math.Clamp(room.Head.X - seen.X, -reach.X, reach.X), Within - half.Y, 0);
    }

    private void Stand(Vector2 at)
    {
        seen = at;
        plate.Object.Position = ScreenSpace.ToWorld(at) with { Z = plate.Object.Position.Z };
    }

    /// <summary>Where one sees who speaks; nothing where they aren't there, out of the picture or under the buttons. Things speak, too.</summary>
    private static Vector2? MouthOf(SceneObject speaker, Camera camera)
    {
        var body = speaker.GetComponent<ModelRenderer>();
        var at = camera.ToScreen(body != null ? body.Eyes.At : speaker.Position);
        return body is null or { IsSeen: true } && at.Z > 0 && at.X >= 0 && at.X <= Input.ScreenWidth && at.Y >= FightTouch.BandHeight && at.Y <= Input.ScreenHeight ? new Vector2(at.X, at.Y) : null;
    }
}
