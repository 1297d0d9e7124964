using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In a fight all bodies are solid, and nobody hides the hero, or whom the hero strikes: they are drawn over whoever stands before them. In town whoever hides the hero leaves the picture, and in talks and victories whoever hides a face does.
public sealed partial class ThirdCamera
{
    private const float FadeSeconds = 0.15f;

    private const float Large = 1.6f;

    /// <summary>How near to the line of sight somebody hides the hero, and how far before the hero.</summary>
    private const float Wide = 0.3f, Ahead = 0.4f;

    /// <summary>In town nothing has to be aimed at: whoever hides a part of the hero leaves the picture, and is no ghost in it.</summary>
    private const float WideInTown = 0.8f;

    /// <summary>The middle of a boss's face and hands, as a share of his height: below it one may see what strikes him.</summary>
    private const float FaceOfBoss = 0.6f;

    /// <summary>So much around a small foe the hero's own sweeps are thin, too: one sees whom they meet.</summary>
    private const float RoomAround = 0.25f;

    /// <summary>The line around the player's hero, as green as their ring and their bar.</summary>
    public static readonly Colour Edge = new(0.45f, 1, 0.6f);

    /// <summary>The line around foes, and how thin it is around those at whom the hero doesn't aim. It is never red: that is for ground to leave.</summary>
    private static readonly Colour FoesEdge = new(0.3f, 0.13f, 0.2f);
    private const float OfOthers = 0.6f;

    /// <summary>Whom the next blow is for has a light line all around them, on any ground and also through others.</summary>
    internal static readonly Colour Aimed = new(0.85f, 0.7f, 1);

    /// <summary>Half the height of the picture in which they cheer.</summary>
    private const float WinnersWide = 1.3f;

    /// <summary>In town trees and stalls leave the picture, houses don't.</summary>
    private const float WidestTree = 4.5f;

    /// <summary>Only what stands right before the eye leaves the picture there.</summary>
    private const float CleanInTown = 0.3f;

    /// <summary>What hides the hero doesn't go altogether: a town without its fountain isn't one.</summary>
    private const float LeftInTown = 0.4f;

    /// <summary>Who only passes by stays further away than this share of the way to the hero.</summary>
    private const float Foreground = 0.72f;

    /// <summary>In a fight nothing but the ground lies before the eye up to this share of the way to the hero.</summary>
    private const float Clean = 0.92f;

    /// <summary>The same where one needs what stands on a guest's floor.</summary>
    private const float CleanOfFloor = 0.4f;

    /// <summary>What is further away in a fight lies in haze.</summary>
    private const float FarInFight = 40;

    /// <summary>Of all that flashes around the hero this share gives way to their wound, and to the red ground below them; and how quickly it comes and goes there.</summary>
    private const float ToWound = 0.85f, ToRed = 0.5f, Hushes = 5;

    private readonly List<SceneObject> faint = [];

    /// <summary>What stands on this guest's floor is in the fight from his first trick on: one hides behind it, and runs into it.</summary>
    private bool isPlaceNeeded;

    /// <summary>They only stand there after a fight, and hide nobody who talks.</summary>
    private readonly List<SceneObject> bystanders = [];

    /// <summary>Those who fade away altogether. Their bodies may serve others later.</summary>
    private readonly List<ModelRenderer> leaving = [];
    private readonly WayOff wayOff = new();
    private ModelRenderer? outlined, aimed;

    private void ClearTheView(SceneObject player)
    {
        if (m_Camera != null)
            TellWhatCounts(m_Camera, player);
        ShowThrough(player);
        var sight = new Sight(Object.Position, player, _heightOfSet, SceneBaseManager.instance == null ? WideInTown : Wide);
        FindWhoHides(player, sight);
        Fade(sight);
        foreach (var one in bystanders)
        {
            if (one != null && one.GetComponent<ModelRenderer>() is { } body)
                TakeAlong(one, body.Presence);
        }

        if (outlined.Alive() is { } hero)
        {
            foreach (var thing in Stuck.WornBy(hero))
                thing.Presence = hero.Presence; // what sits on their head may belong to the place
        }

        FadeAway();
        HideOthers();
        BringNight();
        LightTheStage();
    }

    /// <summary>Of this nothing of the place hides anything.</summary>
    private void TellWhatCounts(Camera eye, SceneObject player)
    {
        var (middle, wide) = isPraising ? (FootOf(player) + praiseMiddle, WinnersWide)
            : talkers.Count > 0 ? (TalkMiddle(), HalfHeight * (_distanceToPlayer + back))
            : (FootOf(player), 1);
        eye.Clearing = new Vector4(middle + new Vector3(0, _heightOfSet, 0), wide);
        eye.Hush = isPraising || talkers.Count > 0 ? 0
            : MathF.Max(HUDAndHPBarManager.Wound * ToWound, Maths.MoveTowards(eye.Hush, CharacterManager.Steered is { isDie: false } hero && EffectBossWarn.Awaits(hero) ? ToRed : 0, Hushes * Time.RealDelta));
        eye.WayOff = wayOff.Look();
        eye.Shown.Clear();
        for (var i = 0; isPraising && i < winners.Length; i++)
        {
            if (winners[i] != null)
                eye.Shown.Add(winners[i].Foot);
        }

        eye.Boss = default;
        if (!isPraising && talkers.Count == 0 && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } fought)
        {
            var (foot, tall) = (FootOf(fought.Object), HeightOf(fought.Object));
            eye.Shown.Add(foot); // no wall hides what he is up to
            eye.Boss = new Vector4(foot + Vector3.UnitY * (tall * FaceOfBoss), tall * (1 - FaceOfBoss));
        }
        else if (!isPraising && talkers.Count == 0 && CharacterManager.playerCS.Alive()?.attackTarget.Alive() is { state: Modestatus.Monster } struck)
        {
            var half = HeightOf(struck.Object) / 2;
            eye.Boss = new Vector4(FootOf(struck.Object) + Vector3.UnitY * half, half + RoomAround);
        }

        isPlaceNeeded = HasBoss && (isPlaceNeeded || GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>() is { Turn.NeedsThePlace: true });
        (eye.Foreground, eye.WidestForeground, eye.CleanTo) =
            (HalfHeight * (_distanceToPlayer + back), SceneBaseManager.instance == null ? WidestTree : float.MaxValue, IsAmongPeople ? CleanInTown : isPlaceNeeded && !isPraising ? CleanOfFloor : Clean);
        eye.Leaves = !IsAmongPeople && !isPlaceNeeded ? null : talkers.Count > 0 || isPraising ? 0 : LeftInTown;
        if (!IsAmongPeople)
            eye.Far = FarInFight;
    }

    /// <summary>Foes are set off from the ground; all who stand in the way are going to fade.</summary>
    private void FindWhoHides(SceneObject player, Sight sight)
    {
        if (SceneBaseManager.instance.Alive() is { } scene)
        {
            var own = CharacterManager.playerCS.Alive()?.groupIndex;
            var isFighting = own is not null && talkers.Count == 0 && !scene.isFinish;
            for (var i = 0; i < scene.agents.Count; i++)
            {
                if (scene.agents[i].Alive() is not { } unit)
                    continue;
                if (unit.groupIndex != own && unit.GetComponent<ModelRenderer>() is { } body)
                {
                    body.MayHide = !IsLarge(unit.Object); // large ones are seen all the same
                    SetOff(body, unit, isFighting && !unit.isDie);
                }

                if (unit.groupIndex == own || IsLarge(unit.Object) || talkers.Count > 0)
                    Look(unit.Object);
            }

            foreach (var guest in scene.GetComponent<Bodies>().Alive()?.Called ?? [])
                Look(guest.Object);
        }
        else if (Townspeople() is { } people)
        {
            for (var i = 0; i < people.Count; i++)
                Look(people[i]);
        }

        var others = playerData.GetInstance().NearRIarr;
        for (var i = 0; i < others.Count; i++)
        {
            if (others.GetAt(i).Value is { accID: not 0 } other)
                Look(other.RoleObj);
        }

        foreach (var talker in talkers)
            Look(talker);
        foreach (var one in bystanders)
            Look(one);
        foreach (var thing in thingsBefore)
            Look(thing);

        void Look(SceneObject? unit)
        {
            if (unit != null && (unit != player || HidesStar(unit) || IsInInsert(unit) == false) && !faint.Contains(unit) && (IsInInsert(unit) == false || Hides(unit, sight) || IsBeforeTalkers(unit) || IsLooming(unit) || InForeground(unit) < 1))
                faint.Add(unit);
        }
    }

    /// <summary>On any ground foes have a dark line around them, whom the hero aims at a stronger one: most grounds are lighter than that, and most foes, too.</summary>
    private void SetOff(ModelRenderer body, CharacterState unit, bool isFoe)
    {
        var goal = !isFoe ? 0 : CharacterManager.playerCS.Alive()?.attackTarget == unit ? 1 : OfOthers;
        var edge = FoesEdge.WithAlpha(Maths.MoveTowards(body.Contour.A, goal, Time.RealDelta / FadeSeconds));
        if (edge != body.Contour)
            body.Contour = edge;
        Lean(body, unit.state == Modestatus.Monster && unit.Nth % OthersEvery == 1 && HeightOf(unit.Object, body) < Large ? OthersTone : FoesTone, isFoe && !unit.IsWatched);
        body.IsOutOfShade = isFoe; // their dark sides would be lumps
        if (!lit.Contains(body))
            body.Lit = Maths.MoveTowards(body.Lit, isFoe ? foesLight : 1, Time.RealDelta);
    }

    /// <summary>Those who stand about in town; none elsewhere.</summary>
    private static partial IReadOnlyList<SceneObject>? Townspeople();

    /// <summary>Somebody in town has words over their head.</summary>
    private static partial bool Speaks(SceneObject unit);

    /// <summary>Whom the hero talks to in town.</summary>
    internal static partial SceneObject? Speaker();

    /// <summary>No body hides the player's hero, or whom they strike. After a fight, and in talks, nobody shows through anybody.</summary>
    private void ShowThrough(SceneObject player)
    {
        var isPlaying = talkers.Count == 0 && !isPraising && Fallen == null && SceneBaseManager.instance.Alive() is not { isFinish: true } && Control.GetUIObject(UIPanelID.UIDialogue) == null;
        if (m_Camera != null)
            m_Camera.ShowsThrough = isPlaying;
        OpenUp(player, isPlaying && !IsOnOpenMap);
        Show(ref outlined, player, Edge);
        if (outlined != null)
        {
            (outlined.ComesFirst, outlined.StandsOut) = (true, isPlaying && !IsOnOpenMap && SceneBaseManager.instance != null);
            foreach (var thing in Stuck.WornBy(outlined))
                thing.ComesFirst = true; // a hat over their eyes stays there
        }

        var struck = CharacterManager.playerCS.Alive()?.attackTarget.Alive() is { isDie: false, state: not Modestatus.Boss } one ? one.Object : null;
        Show(ref aimed, struck, struck == null || IsLarge(struck) ? Colour.Clear : Aimed); // large ones are seen all the same
        if (aimed != null)
            aimed.StandsOut = isPlaying;

        static void Show(ref ModelRenderer? shown, SceneObject? now, Colour colour)
        {
            var body = now == null ? null : now.GetComponent<ModelRenderer>();
            if (ReferenceEquals(body, shown))
                return;
            if (shown != null)
                (shown.Outline, shown.ComesFirst, shown.StandsOut) = (Colour.Clear, false, false);
            shown = body;
            if (shown != null)
                shown.Outline = colour;
        }
    }

    private void Fade(Sight sight)
    {
        // Who takes part in a talk stays as solid as their word: the hero is seen over them.
        var speaker = Control.GetUIObject(UIPanelID.UIDialogue) != null ? Speaker() : null;
        for (var i = faint.Count - 1; i >= 0; i--)
        {
            if (faint[i] == null || BodyOf(faint[i]) is not { } model)
            {
                faint.RemoveAt(i);
                continue;
            }

            var goal = faint[i].GetComponent<CharacterState>() is not { isDie: true } && Hides(faint[i], sight)
                ? faint[i] == speaker || Speaks(faint[i]) || Flies(faint[i]) || model == Company.Speaking || talkers.Contains(faint[i]) ? 1f : 0 : 1;
            if (IsBeforeTalkers(faint[i]) || IsLooming(faint[i]))
                goal = 0;
            goal = IsInInsert(faint[i]) is { } isSeen ? isSeen ? 1 : 0 : Math.Min(goal, InForeground(faint[i]));
            var isNewPicture = (talkers.Count > 0 || isPraising) && Time.Frame <= cutUntil;
            model.Presence = isNewPicture ? goal : Maths.MoveTowards(model.Presence, goal, Time.RealDelta / FadeSeconds);
            foreach (var thing in Stuck.WornBy(model))
                thing.Presence = model.Presence;
            if (model.Presence >= 1)
                faint.RemoveAt(i);
        }
    }

    private bool Hides(SceneObject unit, Sight sight) => (SceneBaseManager.instance == null || talkers.Count > 0 || isPraising) && sight.IsHiddenBy(unit);

    /// <summary>A passer-by stands right before the camera: they would fill the picture.</summary>
    private bool IsLooming(SceneObject unit)
    {
        if (_MainPlayer.Alive() is not { } player || talkers.Contains(unit)
            || unit.GetComponent<CharacterState>().Alive() is { } body && !(body.isNetworking && body.groupIndex == CharacterManager.playerCS.Alive()?.groupIndex))
            return false;
        var (eye, forward) = (Object.Position, Object.Forward);
        return Vector3.Dot(FootOf(unit) - eye, forward) < Vector3.Dot(FootOf(player) - eye, forward) * Foreground;
    }

    /// <summary>How much is left of a friend whose back would stand large before a fight. They are solid or gone, hardly ever in between: friends are no ghosts.</summary>
    private float InForeground(SceneObject unit)
    {
        const float whole = 0.58f, gone = 0.54f;
        if (talkers.Count > 0 || isPraising || IsAmongPeople || _MainPlayer.Alive() is not { } player || unit == player
            || unit.GetComponent<CharacterState>() is not { CharData: HeroData } friend || friend.groupIndex != CharacterManager.playerCS.Alive()?.groupIndex)
            return 1;
        var (eye, forward) = (Object.Position, Object.Forward);
        var share = Vector3.Dot(FootOf(unit) - eye, forward) / Vector3.Dot(FootOf(player) - eye, forward);
        return Math.Clamp((share - gone) / (whole - gone), 0, 1);
    }

    internal void StandBy(SceneObject one) => bystanders.Add(one);

    internal IReadOnlyList<SceneObject> Onlookers => bystanders;

    /// <summary>What somebody carries is seen as long as they are.</summary>
    private static void TakeAlong(SceneObject bearer, float presence)
    {
        foreach (var thing in bearer.Children)
        {
            thing.GetComponent<ModelRenderer>().Alive()?.Presence = presence;
            TakeAlong(thing, presence);
        }
    }

    private void FadeAway()
    {
        for (var i = leaving.Count - 1; i >= 0; i--)
        {
            var body = leaving[i];
            if (body != null && body.Object.ActiveInTree)
            {
                faint.Remove(body.Object);
                body.Presence = Maths.MoveTowards(body.Presence, 0, Time.RealDelta / FadeSeconds);
                continue;
            }

            if (body != null)
                body.Presence = 1;
            leaving.RemoveAt(i);
        }
    }

    private static bool IsLarge(SceneObject unit) => unit.GetComponent<CharacterState>() is { state: Modestatus.Boss } || BodyOf(unit) is { } body && HeightOf(unit, body) > Large;

    /// <summary>What one sees of somebody: a tower's body is a part of it, which changes when it falls.</summary>
    private static ModelRenderer? BodyOf(SceneObject unit) => unit.GetComponent<ModelRenderer>().Alive()
        ?? (unit.GetComponent<CharacterState>() is { state: Modestatus.Tower } ? unit.GetComponentBelow<ModelRenderer>().Alive() : null);

    /// <summary>Where somebody is seen to stand.</summary>
    public static Vector3 FootOf(SceneObject unit) => BodyOf(unit)?.Foot ?? unit.Position;

    /// <summary>How tall somebody looks; 0 without a body.</summary>
    public static float HeightOf(SceneObject unit) => unit.GetComponent<ModelRenderer>() is { } model ? HeightOf(unit, model) : 0;

    private static float HeightOf(SceneObject unit, ModelRenderer model) => unit.LocalScale.Y * (model.Model.Alive()?.Plain.High.Y ?? 0);

    /// <summary>The line from the eye to the hero.</summary>
    private readonly struct Sight
    {
        private readonly Vector3 eye, way, feet;
        private readonly float length, wide;

        /// <param name="above">How far above the hero's feet it ends.</param>
        /// <param name="wide">How near to it somebody stands in the way, as a share of their height.</param>
        public Sight(Vector3 eye, SceneObject hero, float above, float wide)
        {
            (this.eye, feet, this.wide) = (eye, FootOf(hero), wide);
            way = feet + new Vector3(0, above, 0) - eye;
            length = way.Length();
            way /= MathF.Max(length, 0.01f);
        }

        /// <summary>Who stands behind the hero only looms over them.</summary>
        public bool IsHiddenBy(SceneObject unit)
        {
            if (BodyOf(unit) is not { Model: not null } model || Vector3.Dot(model.Foot - feet, way with { Y = 0 }) > 0)
                return false;
            var scale = model.Object.WorldScale; // a tower's body has its own
            var size = scale.Y * model.Model.Plain.High.Y;
            var middle = model.Foot + new Vector3(0, size / 2, 0) - eye;
            var along = Vector3.Dot(middle, way);
            return along > 0 && along < length - Ahead && (middle - way * along).Length() < size * wide;
        }
    }
}
