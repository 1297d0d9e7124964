using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What people call out in a fight stands in a small bubble over their head or beside it: one at a time, for a moment. As it comes it chooses the side on which it hides least: the player's hero first of all, then what there is to go for or to strike, a guest's face, buttons and friends.
/// There it stays, floats after the speaker's face, and its tail points to it. Once it hides something all the same it floats to another side if nobody has read it yet, and the second time it goes out.
/// It belongs to a mouth that one sees: of whoever isn't in the picture nothing is heard, and with whoever leaves it their words go out.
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

    /// <summary>So much more room than its own it looks for: all are on the move.</summary>
    private const float Leeway = 24;

    /// <summary>What only passes behind it doesn't matter; then it goes out so fast.</summary>
    private const float Passes = 0.2f, GoesOut = 6;

    /// <summary>Whoever is so far from the picture's middle, as a share of it, is near to its edge.</summary>
    private const float FarAside = 0.15f;

    /// <summary>Whoever isn't in the picture as they begin to speak, because they still fly or run, has so long to get there.</summary>
    private const float ComesIn = 0.8f;

    /// <summary>Nobody gets so far within a frame: the eye looks from elsewhere.</summary>
    private const float Cut = 200;

    /// <summary>Nobody can read what trembles: it floats after whoever speaks like a balloon, so many seconds behind them, and however they nod, stretch and are struck it only goes from so far on. A face that comes up against it pushes it on once it covers so much of it.</summary>
    private const float Floats = 0.13f, Nods = 26, Covers = 0.2f;

    /// <summary>Where it may stand: over the head or beside it, so many of its own widths and heights from where it stands best.</summary>
    private static readonly (Vector2 Off, bool IsBeside)[] Places =
        [(default, false), (new(0.35f, 0), false), (new(-0.35f, 0), false), (new(0.5f, 0), true), (new(-0.5f, 0), true), (new(0.5f, 0.5f), true), (new(-0.5f, 0.5f), true), (new(0.5f, -0.5f), true), (new(-0.5f, -0.5f), true)];

    /// <summary>What it would lie on: each is worse than all before it together.</summary>
    private const int OnFoe = 1, OnOther = 2, OnFace = 4, AtOther = 8, OnGoal = 16, OnHero = 32;

    /// <summary>Only a short cry comes again, and not from whoever has just uttered it.</summary>
    private const float Repeats = 4;

    private readonly FightLines lines = new();
    private readonly Dictionary<string, (float At, FightLine Line)> said = [];
    private Vector2 stoodAt, seen;
    private Vector3 pace;
    private int place, spoken;
    private float hidesFor;
    private bool hasMoved, crosses, goesOut;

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
        var body = PlateRoom.BodyOf(speaker);
        var isLarge = speaker.GetComponent<CharacterState>() is { state: Modestatus.Boss };
        var face = PlateRoom.FaceOf(speaker, body);
        var isDriven = SitsBeforeHero(speaker);
        if ((isDriven || speaker == CharacterManager.playerCS.Alive()?.Object) && CharacterManager.playerCS.Alive() is { } driver && PlateRoom.BodyOf(driver.Object) is var drives)
            face = new PlateRoom.Area(face.Low with { X = Math.Min(face.Low.X, drives.Low.X) }, face.High with { X = Math.Max(face.High.X, drives.High.X) });
        if (isFall && !isNew && Room is var (at, size) && !new PlateRoom.Area(at - size / 2, at + size / 2).Meets(face, 0))
            return true; // there the picture rests, and so do last words, unless he has sat up into them
        var head = isLarge ? new Vector2((face.Low.X + face.High.X) / 2, body.High.Y) : new Vector2((body.Low.X + body.High.X) / 2, body.High.Y);
        var half = new Vector2(plate.Width, plate.Height) / 2;
        var boss = GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } guest && (isFall || !guest.isDie) && guest.GetComponent<ModelRenderer>() is { Enabled: true } ? PlateRoom.FaceOf(guest.Object, PlateRoom.BodyOf(guest.Object)) : default;
        var edge = Math.Abs(head.X / Input.ScreenWidth - 0.5f) > FarAside ? MathF.Sign(head.X / Input.ScreenWidth - 0.5f) : 0;
        var herosSide = isLarge && CharacterManager.playerCS.Alive() is { } hero ? MathF.Sign(camera.ToScreen(hero.Object.Position).X - head.X) : 0;
        var hides = isNew ? 0 : Hides(place, 0);
        var isHiding = hides >= (hasMoved ? OnGoal : OnFace); // there is no better side for it: beside a face that moves it is read all the same
        hidesFor = isHiding ? hidesFor + Time.Delta : 0;
        if (isNew)
        {
            place = Best();
            (hasMoved, crosses, hidesFor) = (false, false, 0);
        }
        else if (hides >= OnHero || hidesFor > Passes)
        {
            goesOut = hasMoved || lines.Standing is { IsHeardOut: true };
            (hasMoved, crosses, hidesFor) = (true, true, 0);
            place = goesOut ? place : Best();
        }

        Stand(isNew ? At(place) : InPicture(Floating(At(place))));
        var (isBeside, aside) = (Places[place].IsBeside, Places[place].Off.X);
        var reach = Vector2.Max(half - new Vector2(Corner), Vector2.Zero); // a single word leaves the tail no way to go
        tail.Object.LocalAngles = new Vector3(0, 0, isBeside ? aside > 0 ? -90 : 90 : 0);
        tail.Object.LocalPosition = isBeside ? new Vector3(aside > 0 ? Within - half.X : half.X - Within, Math.Clamp((face.Low.Y + face.High.Y) / 2 - seen.Y, -reach.Y, reach.Y), 0)
            : new Vector3(Math.Clamp(head.X - seen.X, -reach.X, reach.X), Within - half.Y, 0);
        return true;

        // A guest stretches, leaps and wears things, and runs at the hero: beside his face, towards the picture's middle or away from the hero, his words have room for longest.
        int Best() => Enumerable.Range(0, Places.Length).Where(i => !isLarge && !isDriven || Places[i].IsBeside).MinBy(i => (Hides(i, Leeway) + (PointsAtOther(i) ? AtOther : 0) + (HUDAndHPBarManager.HasNumberAt(new PlateRoom.Area(At(i) - half, At(i) + half)) ? OnOther : 0), MathF.Sign(Places[i].Off.X) is not 0 and var side && side == (edge == 0 ? herosSide : edge)));

        int Hides(int which, float gap) => LiesOn(At(which), half, gap, speaker, boss);

        // Somebody stands between it and the speaker: one would read it as theirs.
        bool PointsAtOther(int which)
        {
            var (off, isBeside) = Places[which];
            var tip = isBeside ? new Vector2(off.X > 0 ? face.High.X : face.Low.X, (face.Low.Y + face.High.Y) / 2) : head;
            return SceneBaseManager.instance.Alive()?.agents.Exists(one => one.IsStanding() && one.Object != speaker && PlateRoom.BodyOf(one.Object).Meets(new PlateRoom.Area(tip, tip), 0)) == true;
        }

        Vector2 Floating(Vector2 to)
        {
            var far = Vector2.Distance(seen, to);
            crosses &= far > 2 * Nods;
            var next = Maths.SmoothDamp(new Vector3(seen, 0), new Vector3(to + (seen - to) * Math.Min(1, Nods / Math.Max(1, far)), 0), ref pace, Floats, Time.Delta);
            var (at, cheek) = (new Vector2(next.X, next.Y), Covers * (face.High.X - face.Low.X));
            return crosses || !Places[place].IsBeside ? at : at with { X = Places[place].Off.X > 0 ? Math.Max(at.X, face.High.X - cheek + half.X) : Math.Min(at.X, face.Low.X + cheek - half.X) };
        }

        Vector2 At(int which)
        {
            var (off, isBeside) = Places[which];
            return InPicture(isBeside ? new Vector2(off.X > 0 ? face.High.X + Tail + half.X : face.Low.X - Tail - half.X, (face.Low.Y + face.High.Y) / 2 + off.Y * plate.Height)
                : head + off * new Vector2(plate.Width, plate.Height) + new Vector2(0, OverHead + Tail + half.Y));
        }

        Vector2 InPicture(Vector2 middle)
        {
            var (edge, low) = (half + new Vector2(Margin), half + new Vector2(Margin, FightTouch.BandHeight)); // never on what there is to press
            return DeedLine.BesideIt(Vector2.Clamp(middle, low, Vector2.Max(low, new Vector2(Input.ScreenWidth, Input.ScreenHeight) - edge)), edge);
        }
    }

    private void Stand(Vector2 at)
    {
        seen = at;
        plate.Object.Position = ScreenSpace.ToWorld(at) with { Z = plate.Object.Position.Z };
    }

    /// <summary>Whoever sits on what the player's hero drives is always right before or behind them: their words stand beside both, however it turns.</summary>
    private static bool SitsBeforeHero(SceneObject speaker) => speaker.Parent.Alive()?.GetComponent<CharacterState>() is { } seat && SceneBaseManager.IsCarried(seat.Object);

    /// <summary>Where one sees who speaks; nothing where they aren't there, out of the picture or under the buttons. Things speak, too.</summary>
    private static Vector2? MouthOf(SceneObject speaker, Camera camera)
    {
        var body = speaker.GetComponent<ModelRenderer>();
        var at = camera.ToScreen(body != null ? body.Eyes.At : speaker.Position);
        return body is null or { IsSeen: true } && at.Z > 0 && at.X >= 0 && at.X <= Input.ScreenWidth && at.Y >= FightTouch.BandHeight && at.Y <= Input.ScreenHeight ? new Vector2(at.X, at.Y) : null;
    }

    /// <param name="gap">So much is to be free between it and whatever it might hide.</param>
    private static int LiesOn(Vector2 middle, Vector2 half, float gap, SceneObject speaker, PlateRoom.Area boss)
    {
        var room = new PlateRoom.Area(middle - half, middle + half);
        var (low, high) = (room.Low - new Vector2(gap), room.High + new Vector2(gap));
        return (PlateRoom.HidesFace(room) ? OnFoe : 0)
            + (SceneUIManager.instance.Alive()?.Plates.IsTaken(room) == true || HidesFriend(room, speaker) ? OnOther : 0)
            + (room.Meets(boss, 0) || room.Meets(PlateRoom.FaceOf(speaker, PlateRoom.BodyOf(speaker)), 0) ? OnFace : 0)
            + (PlateRoom.HidesHero(low, high) ? OnHero : 0)
            + (PlateRoom.HidesGoal(low, high, speaker) || PlateRoom.HidesBlow(low, high) || MomentCall.Room is { Size.Y: > 0 } call && room.Meets(new PlateRoom.Area(call.Middle - call.Size / 2, call.Middle + call.Size / 2), 0) ? OnGoal : 0);
    }

    private static bool HidesFriend(PlateRoom.Area room, SceneObject speaker) =>
        SceneBaseManager.instance.Alive()?.players.Exists(one => one.IsStanding() && one.Object != speaker && PlateRoom.FaceOf(one.Object, PlateRoom.BodyOf(one.Object)).Meets(room, 0)) == true;
}
