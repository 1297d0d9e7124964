using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Follows a hero who runs, from low behind and beside them: whoever chases them looms on one side, the way lies open on the
/// other. It keeps its bearing, and turns after them. Where it stands further beside them than behind, one looks across the way:
/// there whoever chases is whole, faces and all, and hides nobody.
/// </summary>
public sealed partial class FirstCamera : Component
{
    private const float Calming = 4;

    /// <summary>
    /// The rope by which the hero pulls it along: the longer, the slower it turns. It looks along it, so that ahead stays ahead.
    /// </summary>
    private const float Rope = 5.4f;

    /// <summary>How far down it looks, in degrees: the horizon stays in the picture.</summary>
    private const float Tilt = 17;

    /// <summary>
    /// Whoever chases is seen through, and so soon, while they stand before the hero or what lies on the way, up to so many paces
    /// ahead.
    /// </summary>
    private const float Thin = 0.35f, FadeSeconds = 0.25f, Ahead = 4;

    /// <summary>Half their width, as a share of their height, and how high above the ground one has to see.</summary>
    private const float Half = 0.35f, Breast = 0.4f;

    /// <summary>Across the way it looks so far ahead of the hero, and so high.</summary>
    private const float LooksAhead = 1, LooksUp = 0.7f;

    /// <summary>
    /// It looks back for as much as it takes to have whoever chases in the picture, and after whom has
    /// passed the hero, if they are no further away than that or will be back. It never steps back: the hero stays as large as they are.
    /// </summary>
    private const float SeesBack = 3.2f, MostBack = -1.2f, MostAhead = 3, LostFrom = 5.5f;

    /// <summary>
    /// Where something happens behind the hero it stays, and lets them run on so far, but never to the edge; then it is soon with
    /// them again.
    /// </summary>
    private const float LetsRun = 1.5f, AtEdge = -2.4f, CatchesUp = 3.5f;

    public static FirstCamera? instance;

    /// <summary>How far beside the hero it is, how high above, and how far behind.</summary>
    public Vector3 _targetOfset = new(0, 3, 3);
    public SceneObject? _MainPlayer;

    /// <summary>One looks across the way.</summary>
    public bool IsAcross => MathF.Abs(_targetOfset.X) > MathF.Abs(_targetOfset.Z);

    /// <summary>Where the way leads as a whole.</summary>
    internal static Vector3? Onwards => CharacterManager.GetOrCreate().autos is [var first, .., var last]
        ? Vector3.Normalize((last.Position - first.Position) with { Y = 0 }) : null;

    /// <summary>
    /// Across the way it runs along with the hero, and makes up within so many seconds for what it is behind: one sees a step to the
    /// side as one makes it. It sets off and stops gently, in paces a second and second, whatever the hero does.
    /// </summary>
    private const float CatchesUpIn = 0.6f, Gently = 18;

    /// <summary>The way always runs level through the picture, however it winds: the key that leads on leads to the right. So quickly it turns.</summary>
    private const float Winds = 1.5f;

    private readonly WayOff wayOff = new();
    private Vector3? end;
    private float trembling, stays, left;
    private Vector3? seen;

    /// <summary>Across the way: where it looks, how fast that moves, and where the way leads there.</summary>
    private Vector3 middle, pace, along;

    /// <summary>Something heavy has stepped down nearby.</summary>
    /// <param name="strength">Metres.</param>
    public void Tremble(float strength) => trembling = Math.Max(trembling, strength);

    /// <summary>Something is to be seen here for so many seconds, while the hero runs on.</summary>
    public void Stay(float seconds) => stays = Time.Seconds + seconds;

    protected override void OnCreated() => instance = this;

    protected override void OnStarted()
    {
        if (GameLibrary.CheckSceneArena() || CharacterManager.player is not { } hero)
            return;
        _MainPlayer = hero;
        if (Tables.Row<SceneNode>(GameLibrary.dungeonId) is { } row)
            _targetOfset = row.offsetToPlayer;
    }

    protected override void OnLateFrame()
    {
        if (_MainPlayer == null)
            return;
        if (GetComponent<Camera>() is { } camera)
            (camera.Calm, camera.WayOff) = (Maths.MoveTowards(camera.Calm, ThirdCamera.CalmInFight, Time.Delta), wayOff.Look());
        if (IsAcross)
            LookAcross(_MainPlayer.Position);
        else
            LookAlong(_MainPlayer.Position);
        if (trembling <= 0)
            return;
        Object.Position += Looks.InBall() * trembling;
        trembling -= trembling * Math.Min(1, Calming * Time.Delta) + 0.001f;
    }

    private void LookAcross(Vector3 hero)
    {
        if (SceneToEscape.instance.Alive()?.RunsTo is not { } way)
            return;
        along = along == default ? way : along + (way - along) * Math.Min(1, Winds * Time.Delta);
        var onwards = Vector3.Normalize(along);
        var wanted = LooksAhead;
        if (SceneToEscape.instance.Alive()?.StarBoss.Alive()?.GetComponent<ModelRenderer>() is { } chaser)
        {
            var behind = Vector3.Dot(hero - chaser.Foot, onwards);
            if (SceneToEscape.instance!.AboutToRam is { } crates)
                wanted = Math.Clamp(Vector3.Dot(crates - hero, onwards), LooksAhead, MostAhead);
            else if (behind < 0 && (behind > -LostFrom || SceneToEscape.instance.IsCharging))
                wanted = Math.Clamp(-behind, LooksAhead, MostAhead);
            else if (behind is >= 0 and < LostFrom)
            {
                var girth = (chaser.Model.Alive()?.Girth ?? 0) * chaser.Object.LocalScale.X;
                wanted = Math.Clamp(SeesBack - behind - girth, MostBack - girth, LooksAhead);
            }
        }

        var (right, went, wasLeft) = (Maths.RightOf(onwards), hero - (seen ?? hero), left);
        left = Time.Seconds < stays ? Math.Clamp(left + Vector3.Dot(went, onwards), 0, LetsRun)
            : left - left * Math.Min(1, CatchesUp * Time.Delta);
        var goal = hero + onwards * Math.Max(wanted - left, AtEdge) + Vector3.UnitY * LooksUp; // one always sees where one runs
        if (seen == null)
            middle = goal + onwards * (AtEdge - wanted); // from there whoever chases will come
        else if (Time.Delta > 0)
        {
            var ahead = went - right * Vector3.Dot(went, right) - onwards * (left - wasLeft);
            pace = Maths.MoveTowards(pace, ahead / Time.Delta + (goal - middle) / CatchesUpIn, Gently * Time.Delta);
            middle += pace * Time.Delta;
        }

        seen = hero;
        Object.Position = middle + right * _targetOfset.X + Vector3.UnitY * (_targetOfset.Y - LooksUp) - onwards * _targetOfset.Z;
        Object.LookAt(middle);
    }

    private void LookAlong(Vector3 hero)
    {
        var back = ((end ?? Object.Position) - hero) with { Y = 0 };
        back = back.LengthSquared() > 0 ? Vector3.Normalize(back) : -Vector3.UnitZ;
        end = hero + back * Rope;
        var beside = -Maths.RightOf(back);
        Object.Position = hero + beside * _targetOfset.X + Vector3.UnitY * _targetOfset.Y + back * _targetOfset.Z;
        Object.Rotation = Maths.LookRotation(-back - Vector3.UnitY * MathF.Tan(Tilt * Maths.Radians), Vector3.UnitY);
        if (SceneToEscape.instance.Alive()?.StarBoss.Alive()?.GetComponent<ModelRenderer>() is { } chaser)
            chaser.Presence = Maths.MoveTowards(chaser.Presence, Hides(chaser, hero, -back) ? Thin : 1,
                (1 - Thin) * Time.Delta / FadeSeconds);
    }

    private bool Hides(ModelRenderer chaser, Vector3 hero, Vector3 onwards)
    {
        if (GetComponent<Camera>() is not { } camera)
            return false;
        var tall = ThirdCamera.HeightOf(chaser.Object);
        var (foot, head, edge) = (camera.ToViewport(chaser.Foot), camera.ToViewport(chaser.Foot + Vector3.UnitY * tall),
            camera.ToViewport(chaser.Foot + Maths.RightOf(onwards) * (tall * Half)));
        for (var far = 0; far <= Ahead; far++)
        {
            var seen = camera.ToViewport(hero + onwards * far + Vector3.UnitY * Breast);
            if (seen.Y > foot.Y && seen.Y < head.Y && MathF.Abs(seen.X - foot.X) < MathF.Abs(edge.X - foot.X))
                return true;
        }

        return false;
    }
}
