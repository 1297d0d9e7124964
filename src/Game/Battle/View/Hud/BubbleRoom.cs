using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Where words find room around whoever speaks, in this picture: over their head or beside it, where they hide least. The player's hero comes first of all, then what there is to go for or to strike, a guest's face, red ground, buttons and friends.
/// </summary>
internal sealed class BubbleRoom
{
    /// <summary>What they would lie on: each is worse than all before it together.</summary>
    public const int OnFoe = 1, OnOther = 2, OnRed = 4, OnFace = 8, AtOther = 16, OnGoal = 32, OnHero = 64;

    /// <summary>How far the tail reaches out of the plate.</summary>
    private const float Tail = 11;

    /// <summary>What is free at the edges of the picture, and over heads.</summary>
    private const float Margin = 8, OverHead = 4;

    /// <summary>So much more room than their own they look for: all are on the move. As a guest says his last words the hero and their friends are still coming up.</summary>
    private const float Leeway = 24, ComesUp = 64;

    /// <summary>Whoever is so far from the picture's middle, as a share of it, is near to its edge.</summary>
    private const float FarAside = 0.15f;

    /// <summary>So many of their own widths and heights from where they stand best.</summary>
    private static readonly (Vector2 Off, bool IsBeside)[] Places =
        [(default, false), (new(0.35f, 0), false), (new(-0.35f, 0), false), (new(0.5f, 0), true), (new(-0.5f, 0), true), (new(0.5f, 0.5f), true), (new(-0.5f, 0.5f), true), (new(0.5f, -0.5f), true), (new(-0.5f, -0.5f), true)];

    private readonly SceneObject speaker;
    private readonly PlateRoom.Area boss;
    private readonly Vector2 half;
    private readonly float best;
    private readonly bool standsBeside, isFall;

    /// <param name="size">So much room they take.</param>
    /// <param name="isFall">A guest says his last words.</param>
    public BubbleRoom(SceneObject speaker, Camera camera, Vector2 size, bool isFall)
    {
        (this.speaker, this.isFall, half) = (speaker, isFall, size / 2);
        var body = PlateRoom.BodyOf(speaker);
        var isLarge = speaker.GetComponent<CharacterState>() is { state: Modestatus.Boss };
        var isDriven = SitsBeforeHero(speaker);
        Face = PlateRoom.FaceOf(speaker, body);
        var hero = CharacterManager.playerCS.Alive();
        if (hero != null && (isDriven || speaker == hero.Object))
        {
            var drives = PlateRoom.BodyOf(hero.Object);
            Face = new PlateRoom.Area(Face.Low with { X = Math.Min(Face.Low.X, drives.Low.X) }, Face.High with { X = Math.Max(Face.High.X, drives.High.X) });
        }

        Head = isLarge ? new Vector2((Face.Low.X + Face.High.X) / 2, body.High.Y) : new Vector2((body.Low.X + body.High.X) / 2, body.High.Y);
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } guest && (isFall || !guest.isDie) && guest.GetComponent<ModelRenderer>() is { Enabled: true })
            boss = PlateRoom.FaceOf(guest.Object, PlateRoom.BodyOf(guest.Object));
        // A guest stretches, leaps and wears things, and runs at the hero: beside his face, towards the picture's middle or away from the hero, his words have room for longest.
        standsBeside = isLarge || isDriven;
        var off = Head.X / Input.ScreenWidth - 0.5f;
        best = Math.Abs(off) > FarAside ? MathF.Sign(off) : isLarge && hero != null ? MathF.Sign(camera.ToScreen(hero.Object.Position).X - Head.X) : 0;
    }

    /// <summary>Who sits on what the player's hero drives has theirs and the hero's body in one.</summary>
    public PlateRoom.Area Face { get; }

    /// <summary>Over it they stand, where they don't stand beside the face.</summary>
    public Vector2 Head { get; }

    /// <summary>In this place they stand to the right of the face, to its left with -1, or over the head.</summary>
    public static int SideOf(int place) => Places[place].IsBeside ? MathF.Sign(Places[place].Off.X) : 0;

    /// <summary>Where they hide least. Last words stand over a guest's head only if there is no room beside it.</summary>
    public int Best() => Enumerable.Range(0, Places.Length).Where(place => !standsBeside || isFall || Places[place].IsBeside)
        .MinBy(place => (Costs(place), standsBeside && !Places[place].IsBeside, MathF.Sign(Places[place].Off.X) is not 0 and var side && side == best));

    /// <summary>The middle of that place.</summary>
    public Vector2 At(int place)
    {
        var off = Places[place].Off * half * 2;
        return InPicture(SideOf(place) switch
        {
            0 => Head + off + new Vector2(0, OverHead + Tail + half.Y),
            > 0 => new Vector2(Face.High.X + Tail + half.X, (Face.Low.Y + Face.High.Y) / 2 + off.Y),
            _ => new Vector2(Face.Low.X - Tail - half.X, (Face.Low.Y + Face.High.Y) / 2 + off.Y),
        });
    }

    /// <summary>Never on what there is to press, nor on an order or a hint.</summary>
    public Vector2 InPicture(Vector2 middle)
    {
        var (edge, low) = (half + new Vector2(Margin), half + new Vector2(Margin, FightTouch.BandHeight));
        return FightWords.BesideIt(DeedLine.BesideIt(Vector2.Clamp(middle, low, Vector2.Max(low, new Vector2(Input.ScreenWidth, Input.ScreenHeight) - edge)), edge), edge);
    }

    /// <summary>What they would lie on there.</summary>
    /// <param name="gap">So much is to be free between them and whatever they might hide.</param>
    public int Hides(int place, float gap = 0)
    {
        var room = RoomAt(place);
        var (low, high) = (room.Low - new Vector2(gap), room.High + new Vector2(gap));
        return (PlateRoom.HidesFace(room) ? OnFoe : 0)
            + (SceneUIManager.instance.Alive()?.Plates.IsTaken(room) == true || HidesFriend(room) ? OnOther : 0)
            + (PlateRoom.HidesRed(room) ? OnRed : 0)
            + (room.Meets(boss, 0) || room.Meets(PlateRoom.FaceOf(speaker, PlateRoom.BodyOf(speaker)), 0) ? OnFace : 0)
            + (PlateRoom.HidesHero(low, high) ? OnHero : 0)
            + (PlateRoom.HidesGoal(low, high, speaker) || PlateRoom.HidesBlow(low, high) || MomentCall.Room is { Size.Y: > 0 } call && room.Meets(new PlateRoom.Area(call.Middle - call.Size / 2, call.Middle + call.Size / 2), 0) ? OnGoal : 0);
    }

    private int Costs(int place) => Hides(place, isFall ? ComesUp : Leeway) + (PointsAtOther(place) ? AtOther : 0) + (HUDAndHPBarManager.HasNumberAt(RoomAt(place)) ? OnOther : 0);

    private PlateRoom.Area RoomAt(int place)
    {
        var middle = At(place);
        return new PlateRoom.Area(middle - half, middle + half);
    }

    /// <summary>Somebody stands between them and the speaker: one would read them as theirs.</summary>
    private bool PointsAtOther(int place)
    {
        var side = SideOf(place);
        var tip = side == 0 ? Head : new Vector2(side > 0 ? Face.High.X : Face.Low.X, (Face.Low.Y + Face.High.Y) / 2);
        return SceneBaseManager.instance.Alive()?.agents.Exists(one => one.IsStanding() && one.Object != speaker && PlateRoom.BodyOf(one.Object).Meets(new PlateRoom.Area(tip, tip), 0)) == true;
    }

    private bool HidesFriend(PlateRoom.Area room) =>
        SceneBaseManager.instance.Alive()?.players.Exists(one => one.IsStanding() && one.Object != speaker && PlateRoom.FaceOf(one.Object, PlateRoom.BodyOf(one.Object)).Meets(room, 0)) == true;

    /// <summary>Whoever sits on what the player's hero drives is always right before or behind them: their words stand beside both, however it turns.</summary>
    private static bool SitsBeforeHero(SceneObject speaker) => speaker.Parent.Alive()?.GetComponent<CharacterState>() is { } seat && SceneBaseManager.IsCarried(seat.Object);
}
