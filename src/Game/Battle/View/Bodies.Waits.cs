using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Nobody stands about. Friends with nothing to do look on and cheer, a guest who waits for the player calls out to them, and so does the player's hero who waits.
public sealed partial class Bodies
{
    /// <summary>After so many seconds on one spot somebody looks on, and one friend shows something each so many seconds, about: two of them rarely stand with nothing to do.</summary>
    private const float Settled = 0.3f, Soonest = 0.35f, Latest = 0.8f;

    /// <summary>The player's own hero shows something after so long on one spot, and again so much later, about; a guest sooner.</summary>
    private const float HerosPatience = 0.8f, GuestsPatience = 0.4f, Again = 1.6f;

    /// <summary>After so long on one spot without a word from anybody a friend asks what they are waiting for.</summary>
    private const float StandsAbout = 6, AskSeconds = 2.5f;

    private static readonly string[] TakesPart = ["point", "claps", "shout", "hurray", "point", "jig"], HeroWaits = ["wait", "wonder", "phew", "ponder"], GuestWaits = ["wave", "laugh", "exclaim", "span"];

    /// <summary>What a guest does while his own trick goes on by itself: it is his, and he can't leave it alone.</summary>
    private static readonly string[] GuestMinds = ["lean", "point", "wonder", "ask", "nod"];

    /// <summary>So long he looks at what he is about, and then at the player.</summary>
    private const float AtHisOwn = 1.5f, AtPlayer = 0.7f;

    /// <summary>What he looks at now, if it isn't the player.</summary>
    private static SceneObject? MindedBy(CharacterState guest) =>
        Time.Seconds % (AtHisOwn + AtPlayer) < AtHisOwn && guest.GetComponent<Boss_AI>().Alive() is { IsDancing: false, Turn: { LooksAway: false, ShowsFace: false } turn } ? turn.HasAnEyeOn.Alive() : null;

    /// <summary>Who makes a gesture while they wait. It ends as soon as they have something to do.</summary>
    private readonly List<(CharacterState Who, ModelRenderer Body, string How)> keen = [];
    private float showsAt, heroShowsAt, guestShowsAt, heardAt;
    private int shows;

    private static CharacterState? Guest => SceneBaseManager.instance.Alive()?.bossCs.Alive() is { isDie: false, Object.ActiveInTree: true } guest ? guest : null;

    /// <summary>What it is about: the guest, else what the player does. Nobody looks at where he hides.</summary>
    private static Vector3? Matter => Guest?.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true } guest ? guest.Face : CharacterManager.playerCS.Alive()?.GetComponent<ModelRenderer>()?.Face;

    private static bool LooksOn(CharacterState unit) => !unit.IsMainHero && Stands(unit, Settled);

    /// <summary>With nothing to do, or about to: who comes to a stop has an eye for things before both feet are at rest.</summary>
    private static bool Stands(CharacterState unit, float seconds) =>
        unit.GetComponent<Animator>().Alive() is { } moves && (moves.IsInTransition() ? moves.Next() : moves.Current()) is { State: { Name: "Idle" or "Prepare" } stands, NormalizedTime: var breaths }
        && breaths * stands.Clip.Length > seconds;

    private void TakePart()
    {
        for (var i = keen.Count - 1; i >= 0; i--)
        {
            var (who, body, how) = keen[i];
            if (who != null && body != null && body.IsActing && !UIFubenTaskDialogue.IsOpen && Stands(who, 0))
                continue;
            if (body != null && !UIFubenTaskDialogue.IsOpen)
                body.StopActing(how);
            keen.RemoveAt(i);
        }

        if (!CharacterManager.IsSteered || UIFubenTaskDialogue.IsOpen || cheering.Count > 0 || ThirdCamera.instance.Alive()?.Fallen != null || Matter == null)
            return;
        if (Time.Seconds > heroShowsAt && CharacterManager.playerCS.Alive() is { isDie: false } hero && Stands(hero, HerosPatience) && Threat(hero) == null
            && (Call is { } call ? Show(hero, HeroIsCalled, call) : Show(hero, HeroWaits)))
            heroShowsAt = Time.Seconds + Again + Looks.Range(Soonest, Latest);
        if (Time.Seconds > guestShowsAt && Guest is { IsOpen: false } guest && guest.GetComponent<Boss_AI>().Alive() is { } mind && !IsInPose(guest, mind)
            && Stands(guest, GuestsPatience) && Show(guest, mind.IsAway ? GuestMinds : GuestWaits, mind.Turn?.HasAnEyeOn.Alive()?.Position))
            guestShowsAt = Time.Seconds + Again + Looks.Range(0, Soonest);
        AskWhy();
        if (PlayAlong() || Time.Seconds < showsAt)
            return;
        for (var i = 0; i < units.Count; i++)
        {
            var unit = units[(i + shows) % units.Count];
            if (unit != null && LooksOn(unit) && unit.GetComponent<ModelRenderer>() is { } body && friends.Contains(body) && Show(unit, Guest?.GetComponent<Boss_AI>().Alive()?.Turn?.Along ?? TakesPart, PointsAt(body)))
                break;
        }

        showsAt = Time.Seconds + Looks.Range(Soonest, Latest);
    }

    private void AskWhy()
    {
        if (FightBubble.Standing != null || SceneBaseManager.GuestIsWatching || SceneBaseManager.GuestLetsGuess)
            heardAt = Time.Seconds;
        if (Time.Seconds < heardAt + StandsAbout || !StoryRules.IsStory || CharacterManager.Steered is not { isDie: false } hero || !Stands(hero, StandsAbout)
            || units.FirstOrDefault(unit => unit != null && LooksOn(unit) && unit.GetComponent<ModelRenderer>() is { } body && friends.Contains(body)) is not { } friend)
            return;
        heardAt = Time.Seconds;
        FightWords.Say(friend.Object, FirstTimes.Another(nameof(StandsAbout)), AskSeconds);
    }

    /// <summary>His trick says how he lies, or that one only sees his back.</summary>
    private static bool IsInPose(CharacterState guest, Boss_AI mind) =>
        mind.IsAway && (mind.Turn is { LooksAway: true, HasAnEyeOn: null } || guest.GetComponent<ModelRenderer>() is { TurnedOver: not 0 } or { BrokenFor: > 0 });

    /// <param name="at">What it is about.</param>
    private bool Show(CharacterState who, string[] ways, Vector3? at = null)
    {
        if (who.GetComponent<ModelRenderer>() is not { IsActing: false } body)
            return false;
        var how = ways[shows++ % ways.Length];
        if (body.Act(how, at: how == "point" ? at : null))
            keen.Add((who, body, how));
        return true;
    }
}
