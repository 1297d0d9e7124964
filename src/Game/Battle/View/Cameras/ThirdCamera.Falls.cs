using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A guest's fall is what one has fought for: hero and guest are seen side by side, then friends with them, until somebody talks or cheers (LastBlow).
public sealed partial class ThirdCamera
{
    /// <summary>From no nearer does one look at it.</summary>
    private const float FallNear = 2.1f;

    /// <summary>The shares of half the picture that they take, across and up.</summary>
    private const float FallWide = 0.85f, FallHigh = 0.86f;

    /// <summary>How soon the picture follows them, as the player counts seconds.</summary>
    private const float FallSeconds = 0.3f;

    /// <summary>Nobody else is seen so near to them.</summary>
    private const float FallClear = 30;

    /// <summary>So much of its light the place keeps meanwhile.</summary>
    private const float DimAtFall = 0.55f;

    private readonly List<ModelRenderer> offStage = [], nearFall = [];
    private readonly List<SceneObject> joined = [];
    private CharacterState? fallen;

    /// <summary>From so many degrees above them one looks at it.</summary>
    private float fallHeight;

    /// <summary>At what one looks, and from how far away, and where both go.</summary>
    private (Vector3 Middle, float Far) fall, fallGoal;

    /// <summary>The guest whose fall one sees.</summary>
    public CharacterState? Fallen => fallen.Alive() is { isDie: true } guest ? guest : null;

    /// <summary>A guest has taken the last blow: one sees it.</summary>
    public void WatchFall(CharacterState guest) => LastBlow.Show(guest);

    /// <summary>He and the hero alone are seen, as the place is made to be seen.</summary>
    internal void BeginFall(CharacterState guest, CharacterState hero)
    {
        fallen = guest;
        joined.Clear();
        Turn(hero.Object);
        LookAhead();
        Cut(); // in slow motion one would wait for it
        ChangeLens(isFight: false);
        HideOthers();
    }

    /// <summary>The next picture is another one, with all of them.</summary>
    public void EndFall()
    {
        foreach (var body in offStage)
            body.Alive()?.Presence = 1;
        offStage.Clear();
    }

    /// <summary>A friend comes to them, and is seen with all that is theirs.</summary>
    internal void LetIntoFall(SceneObject friend)
    {
        joined.Add(friend);
        foreach (var body in offStage.Where(body => body.Alive() is { } one && one.Object.IsBelow(friend)))
            body.Presence = 1;
        offStage.RemoveAll(body => body.Alive() is not { } one || one.Object.IsBelow(friend));
    }

    /// <summary>From a place that way, so far beyond the edge of the picture.</summary>
    internal Vector3 BesideFall(Vector3 place, Vector3 way, float beyond) =>
        place + way * MathF.Max(0, fallGoal.Far * HalfHeight * Input.ScreenWidth / Input.ScreenHeight + beyond - Vector3.Dot(place - fallGoal.Middle, way));

    /// <summary>Also those who come meanwhile, to talk, and things that lie about.</summary>
    private void HideOthers()
    {
        if (Fallen is not { } guest || talkers.Count > 0 || isPraising || _MainPlayer.Alive()?.GetComponent<CharacterState>() is not { } hero)
            return;
        var company = FallShot.Of(guest).Company;
        ModelRenderer.FindNear(FootOf(guest.Object), FallClear, nearFall);
        foreach (var body in nearFall)
        {
            if (IsOf(hero, body.Object) || IsOf(guest, body.Object) || body.GetComponent<CharacterState>() is { state: Modestatus.Tower } || IsCompany(body.Object) || Benches.IsOnOne(body.Object) && IsBeyond(body.Object) || joined.Exists(body.Object.IsBelow))
                continue;
            body.Presence = 0;
            if (!offStage.Contains(body))
                offStage.Add(body);
        }

        bool IsCompany(SceneObject one) => company != null && one.Name == company && IsBeyond(one);

        bool IsBeyond(SceneObject one) => Vector3.Dot(one.Position - guest.Object.Position, IntoPicture) > 0;

        static bool IsOf(CharacterState one, SceneObject what) => what.IsBelow(one.Object) || what == one.pet;
    }

    /// <summary>One looks from as near as all these places have room.</summary>
    /// <param name="isNew">At once, or else the picture goes there.</param>
    /// <param name="height">From so many degrees above them.</param>
    internal void FrameFall(IReadOnlyList<Vector3> places, bool isNew, float height)
    {
        fallHeight = height;
        var (into, wide, high) = (IntoPicture, HalfHeight * Input.ScreenWidth / Input.ScreenHeight * FallWide, HalfHeight * FallHigh);
        var (sin, cos) = MathF.SinCos(height * Maths.Radians);
        var (up, ahead) = (Vector3.UnitY * cos + into * sin, into * cos - Vector3.UnitY * sin);
        var (eye, middle) = (Framing.Eye(places, ahead, up, wide, high, high), Vector3.Zero);
        foreach (var place in places)
            middle += place / places.Count;
        var deep = Vector3.Dot(middle - eye, ahead);
        fallGoal = (eye + ahead * deep, MathF.Max(FallNear, deep));
        if (isNew)
            fall = fallGoal;
    }

    private bool LookAtFall(SceneObject player)
    {
        if (fallen.Alive() is not { isDie: true })
            return false;
        var share = 1 - MathF.Exp(-Time.RealDelta / FallSeconds);
        fall = (Vector3.Lerp(fall.Middle, fallGoal.Middle, share), Maths.Lerp(fall.Far, fallGoal.Far, share));
        (room, back, steep) = (fall.Middle - Vector3.UnitY * _heightOfSet - player.Position, fall.Far - _distanceToPlayer, Math.Min(fallHeight - _angle, 0));
        (roomPace, backPace, steepPace) = (default, 0, 0);
        return true;
    }
}
