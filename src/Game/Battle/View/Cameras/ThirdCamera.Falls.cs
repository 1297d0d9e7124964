using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A guest's fall is what one has fought for: hero and guest are seen side by side, and nobody else, until somebody talks or cheers (LastBlow).
public sealed partial class ThirdCamera
{
    /// <summary>One looks at it from so low that a hero before somebody tall is large, too, and from no nearer; and nearer as he goes down.</summary>
    private const float FallHeight = 6, FallNear = 2.6f, FallReach = 1.25f, FallRoom = 0.2f;

    /// <summary>A blow carries the hero so much nearer.</summary>
    private const float Lunge = 0.35f;

    /// <summary>The shares of half the picture that they take, across and up.</summary>
    private const float FallWide = 0.86f, FallHigh = 0.84f;

    /// <summary>What a guest wears or lifts is higher than he is by so much.</summary>
    private const float Crown = 1.2f;

    /// <summary>How soon the picture follows them.</summary>
    private const float FallSeconds = 0.25f;

    /// <summary>Nobody else is seen so near to them.</summary>
    private const float FallClear = 30;

    /// <summary>So much of its light the place keeps meanwhile.</summary>
    private const float DimAtFall = 0.55f;

    private readonly List<ModelRenderer> offStage = [], nearFall = [];
    private CharacterState? fallen;
    private float stoodHigh, reached;

    /// <summary>The guest whose fall one sees.</summary>
    public CharacterState? Fallen => fallen.Alive() is { isDie: true } guest ? guest : null;

    /// <summary>A guest has taken the last blow: one sees it.</summary>
    public void WatchFall(CharacterState guest) => LastBlow.Show(guest);

    /// <summary>He and the hero alone are seen, as the place is made to be seen.</summary>
    internal void BeginFall(CharacterState guest, CharacterState hero)
    {
        (fallen, stoodHigh, reached) = (guest, 0, 0);
        Turn(hero.Object);
        LookAhead();
        Cut(); // in slow motion one would wait for it
        HideOthers();
    }

    /// <summary>The next picture is another one, with all of them.</summary>
    public void EndFall()
    {
        foreach (var body in offStage)
            body.Alive()?.Presence = 1;
        offStage.Clear();
    }

    /// <summary>Also those who come meanwhile, to talk, and things that lie about.</summary>
    private void HideOthers()
    {
        if (Fallen is not { } guest || talkers.Count > 0 || isPraising || _MainPlayer.Alive()?.GetComponent<CharacterState>() is not { } hero)
            return;
        ModelRenderer.FindNear(FootOf(guest.Object), FallClear, nearFall);
        foreach (var body in nearFall)
        {
            if (IsOf(hero, body.Object) || IsOf(guest, body.Object) || body.GetComponent<CharacterState>() is { state: Modestatus.Tower })
                continue;
            body.Presence = 0;
            if (!offStage.Contains(body))
                offStage.Add(body);
        }

        static bool IsOf(CharacterState one, SceneObject what) => what == one.Object || what.Parent == one.Object || what == one.pet;
    }

    private bool LookAtFall(SceneObject player)
    {
        if (fallen.Alive() is not { isDie: true } guest)
            return false;
        var (into, half) = (IntoPicture, new Vector2(HalfHeight * Input.ScreenWidth / Input.ScreenHeight * FallWide, HalfHeight * FallHigh));
        var right = Maths.RightOf(into);
        var (here, there) = (FootOf(player), FootOf(guest.Object));
        var isLeft = Vector3.Dot(there - here, right) > 0;
        var (own, his) = (WideOf(player), Math.Max(WideOf(guest.Object), reached = Math.Max(reached, HandsOf(guest.Object, right))));
        var middle = (here + there + right * (isLeft ? his - own : own - his)) / 2;
        // Whoever stands nearer is seen lower, and larger.
        var up = Vector3.UnitY * MathF.Cos(FallHeight * Maths.Radians) + into * MathF.Sin(FallHeight * Maths.Radians);
        var (ownTop, hisTop) = (here + Vector3.UnitY * HeightOf(player), there + Vector3.UnitY * (HeightOf(guest.Object) * HeldUp(guest.Object) * Crown));
        var lunge = here - into * Lunge;
        var (low, high) = (Math.Min(Up(lunge), Up(there)), Math.Max(Up(ownTop), Up(hisTop)));
        middle += Vector3.UnitY * ((low + high + Vector3.Dot(lunge - there, into) * half.Y) / 2 / up.Y);
        var far = Math.Max(FallNear, Math.Max(Needs(lunge, ownTop, own), Needs(there, hisTop, his)));
        Go(middle - Vector3.UnitY * _heightOfSet - player.Position, far - _distanceToPlayer, Math.Min(FallHeight - _angle, 0), FallSeconds);
        return true;

        float Up(Vector3 at) => Vector3.Dot(at - middle, up);

        float Needs(Vector3 foot, Vector3 top, float wide) => Vector3.Dot(middle - foot, into) + Math.Max((Math.Abs(Vector3.Dot(foot - middle, right)) + wide) / half.X, Math.Max(-Up(foot), Up(top)) / half.Y);
    }

    /// <summary>With what they hold they reach so far to a side.</summary>
    private static float WideOf(SceneObject who) => (BodyOf(who)?.Model.Alive()?.Girth ?? 0) * who.LocalScale.X * FallReach + FallRoom;

    /// <summary>Wings and long arms don't count as girth.</summary>
    private static float HandsOf(SceneObject who, Vector3 right)
    {
        return BodyOf(who) is { } body ? Math.Max(Far(Bone.HandR), Far(Bone.HandL)) + FallRoom : 0;

        float Far(Bone hand) => Math.Abs(Vector3.Dot(body.DrawnAt(hand).Translation - body.Foot, right));
    }

    /// <summary>How high his head still is, as a share of where it was.</summary>
    private float HeldUp(SceneObject guest)
    {
        if (BodyOf(guest) is not { } body)
            return 1;
        var head = body.DrawnAt(Bone.Head).Translation.Y - body.Foot.Y;
        stoodHigh = Math.Max(stoodHigh, head);
        return Math.Clamp(head / Math.Max(stoodHigh, 0.1f), 0.5f, 1);
    }
}
