using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lets a person stand at ease: they go about their work, look up at the player who passes, and turn to who comes close. In a level they
/// walk along with the player, or to a place where they leave.
/// </summary>
public sealed class NPCMotion : Component
{
    private const float Near = 1.8f;
    private const float DegreesASecond = 240;
    private const int LeastPause = 5, MostPause = 10;

    /// <summary>From how far people look up, and for how long; how long a piece of work takes, and the longest rest after it.</summary>
    private const float Sight = 4, Curious = 2.5f, WorkSeconds = 3.2f;
    private const int MostRest = 4;
    private const string Work = "work";
    private const string Layer = "BaseNpc";
    private const float GoneAt = 1, Apart = 0.9f;

    /// <summary>Who keeps out of fights comes no nearer than this, waits so far behind the player while there are foes, and hurries there.</summary>
    private const float Aloof = 3, OutOfPicture = 5, Hurry = 2.2f;

    /// <summary>Who has only just come has something to say first, and whoever talks stays where they are.</summary>
    private const float Stands = 0.5f;

    /// <summary>Where the person looks when nobody is there.</summary>
    public float ownTurn;

    /// <summary>The person has nothing to do with fights: they wait where one doesn't see them.</summary>
    internal bool KeepsOut;

    private readonly List<string> gestures = [];
    private Animator? anim;
    private ModelRenderer? body;
    private NavigationAgent? nav;
    private Vector3? AutoPoint;
    private float pause, attention, standsUntil;

    private static bool isDungeons => !GameLibrary.IsMajorOrYwScene() && SceneBaseManager.instance != null;

    /// <summary>The person leaves by this place.</summary>
    public void SetAutoPoint(SceneObject? pos)
    {
        if (pos != null)
            AutoPoint = pos.Position;
    }

    /// <summary>The person comes along no further.</summary>
    internal void Stay()
    {
        Enabled = false;
        if (nav != null)
            nav.Enabled = false;
        if (anim != null)
            anim.SetInt("Speed", 0);
    }

    protected override void OnStarted()
    {
        anim = GetComponent<Animator>();
        body = GetComponent<ModelRenderer>();
        body.Alive()?.Peace = 1;
        if (anim != null && anim.LayerIndex(Layer) is >= 0 and var layer)
        {
            anim.SetLayerWeight(0, 0);
            anim.SetLayerWeight(layer, 1);
            foreach (var (state, trigger) in ((string, string)[])[("Idle01", "Idle"), ("Talk", "Talk")])
            {
                if (anim.HasState(layer, Animator.Hash(Layer + "." + state)))
                    gestures.Add(trigger);
            }
        }

        pause = Looks.Range(LeastPause, MostPause);
        if (!isDungeons)
            return;
        standsUntil = Time.Seconds + Stands;
        nav = Object.GetOrAddComponent<NavigationAgent>();
        (nav.Radius, nav.Height, nav.StoppingDistance, nav.Speed) = (0.1f, 0.6f, Apart, 1);
    }

    protected override void OnFrame()
    {
        if (nav != null)
        {
            Walk(nav);
            return;
        }

        var player = CharacterManager.playerCS.Alive() is { } unit ? unit.GetComponent<ModelRenderer>() : null;
        TurnTo(player != null ? player.Object.Position : null);
        if (Company.IsTalking)
            return;
        if (body != null)
            CharacterManager.playerCS.Alive()?.pm.Alive()?.GoRound(body);
        var isSeen = body != null && Attend(body, player);
        pause -= Time.Delta;
        if (pause > 0)
            return;
        pause = Looks.Range(LeastPause, MostPause);
        if (!isSeen && body != null && body.Act(Work))
            pause = WorkSeconds + Looks.Range(0, MostRest);
        else if (gestures.Count > 0)
            anim!.SetTrigger(gestures[Looks.Range(0, gestures.Count)]);
    }

    /// <summary>Looks up at who comes by, and lets work rest. After a while only who stands close is looked at.</summary>
    private bool Attend(ModelRenderer body, ModelRenderer? player)
    {
        var far = player != null ? Vector3.Distance(player.Foot, Object.Position) : float.MaxValue;
        attention = far < Sight ? attention + Time.Delta : 0;
        var looks = far < Near || far < Sight && attention < Curious;
        if (looks && body.Gaze is null)
            body.StopActing();
        else if (!looks && body.Gaze is not null)
            pause = MathF.Min(pause, 1);
        body.Gaze = looks ? player!.Face : null;
        return looks;
    }

    private void TurnTo(Vector3? player)
    {
        var wanted = ownTurn;
        if (player is { } place && place - Object.Position is var way && way.LengthSquared() < Near * Near)
        {
            way = Company.IsTalking ? TalkPlace.Open(way) : way;
            wanted = Maths.Bearing(way);
        }

        if (MathF.Abs(Maths.DeltaAngle(Object.Angles.Y, wanted)) > 0.1f)
            Object.Angles = new Vector3(0, Maths.TurnTowards(Object.Angles.Y, wanted, DegreesASecond * Time.Delta), 0);
    }

    /// <summary>Comes along with the player, or goes where they leave the level.</summary>
    private void Walk(NavigationAgent nav)
    {
        if (Time.Seconds < standsUntil || Company.IsTalking)
        {
            anim.Alive()?.SetInt("Speed", 0);
            return;
        }

        if ((AutoPoint ?? CharacterManager.player?.Position) is not { } goal)
            return;
        if (KeepsOut && AutoPoint is null)
        {
            var isFight = SceneBaseManager.instance.Alive() is { enemy.Count: > 0 };
            (nav.StoppingDistance, nav.Speed) = isFight ? (Apart, Hurry) : (Aloof, 1);
            if (isFight && ThirdCamera.instance.Alive() is { } camera && Navigation.Nearest(goal - camera.IntoPicture * OutOfPicture, out var away, OutOfPicture))
                goal = away;
        }

        var way = goal - Object.Position;
        var distance = AutoPoint is null ? way.Length() : MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        if (AutoPoint is not null && distance <= GoneAt)
        {
            Object.Active = false;
            return;
        }

        var isWalking = distance > nav.StoppingDistance;
        if (anim != null)
            anim.SetInt("Speed", isWalking ? 1 : 0);
        if (isWalking && nav.IsOnSurface)
            nav.SetDestination(goal);
    }
}
