using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever waits at the end of a level, and what they are at. Then they are calmed, not gone: one sees them fall, they get up, say what they wanted, and stand among the winners.
public partial class SceneBaseManager
{
    /// <summary>He comes to whoever steers within a moment, wherever they are: no arrow sends them to him.</summary>
    internal virtual bool IsGuestOnHisWay => false;

    /// <summary>So long one sees them fall.</summary>
    private const float FallSeconds = 1;

    /// <summary>Whoever fell further away from the player's hero comes to them.</summary>
    private const float NearWinners = 4;

    /// <summary>Who has been calmed, and got up.</summary>
    private CharacterState? risen;

    /// <summary>The last blow has fallen, or the cart is home.</summary>
    protected internal bool IsDecided { get; private set; }

    /// <summary>Whoever waits at the end of the level is there, calmed or not.</summary>
    public bool HasGuestCome => enemy.Exists(static foe => foe.Alive() is { state: Modestatus.Boss });

    /// <summary>Auto has taken over in the midst of a fight in which something is still to be won by playing it.</summary>
    internal static bool IsLeftToAuto => GameLibrary.autoMode && instance.Alive() is { IsHandedOver: true } && StoryRules.AutoTakesItsTime;

    protected bool IsHandedOver { get; private set; }

    /// <summary>Neighbours race with the player, and not with auto.</summary>
    internal bool IsByHand => !GameLibrary.autoMode && !IsHandedOver;

    internal void HandOver() => IsHandedOver = currntTime > GameLibrary.starTime;

    private static Boss_AI? GuestsMind => GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive();

    /// <summary>What he is about, and asks for. While he has to dance that is nothing: he is a foe like any other.</summary>
    private static BossTurn? GuestsTurn => GuestsMind is { IsDancing: false } mind ? mind.Turn : null;

    internal static bool GuestBeginsWithTrick => GuestsMind is { BeginsWithTrick: true };

    internal static bool GuestLiesLow => GuestsMind is { LiesLow: true };

    /// <summary>The player has called a friend while he lies open: he does so until they have had their turn.</summary>
    internal static void LetGuestWait(float seconds) => GuestsMind?.StayFor(seconds);

    /// <summary>The guest is at something to which the player has an answer there.</summary>
    protected internal static SceneObject? GuestCalls => GuestsTurn?.Beckons.Alive();

    /// <summary>There is nothing left to press.</summary>
    internal static bool GuestHasAllHeWants => GuestsTurn is { IsHisEnd: true };

    /// <summary>They can't just walk off.</summary>
    internal static bool GuestHoldsHero => GuestsTurn is { HoldsHero: true };

    /// <summary>What one has to keep one's eyes on meanwhile.</summary>
    internal static IEnumerable<SceneObject> GuestsWatched => GuestsTurn?.Watched ?? [];

    /// <summary>Whoever moves or strikes now has it go wrong: nothing asks them to.</summary>
    internal static bool GuestIsWatching => GuestsTurn is { IsWatching: true };

    internal static bool GuestLetsGuess => GuestsTurn is { IsGuess: true };

    /// <summary>At what somebody pulls just now: whichever way they go, they look there.</summary>
    internal static Vector3? PulledBy(SceneObject who) => GuestsTurn?.PulledBy(who);

    /// <summary>He is at something that wants blows where the player's hero stands.</summary>
    public static bool GuestTakesBlows => GuestsTurn is { TakesBlows: true };

    /// <summary>One that begins now does something there.</summary>
    internal static bool GuestWantsBlowOf(CharacterState hero) => GuestsTurn is { TakesBlows: true, IsWatching: false } turn && turn.AsksForBlow(hero);

    /// <summary>He is at a game in which a blow counts, and not yet.</summary>
    internal static bool IsBlowTooSoon => GuestsTurn is { TakesBlows: true, WantsBlow: false };

    /// <summary>What they strike there, if it isn't he himself.</summary>
    internal static Vector3? GuestsThingFor(CharacterState hero) => hero == CharacterManager.Steered ? GuestsTurn?.BlowsAt(hero) : null;

    /// <summary>He stands within reach of a blow that begins now, and it does nothing.</summary>
    internal static CharacterState? GuestStruckInVain(CharacterState hero) =>
        GuestBeyondBlows(hero) is { } guest && BattleUtil.ReachPos(hero, guest, hero.AttackRange + GameLibrary.GetExtendDis(guest)) ? guest : null;

    /// <summary>He stands where one sees him, and no blow does anything to him now, from wherever it comes.</summary>
    public static CharacterState? GuestBeyondBlows(CharacterState hero) =>
        GuestsTurn is { IsGuess: false } turn && turn.IsInVain(hero) && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { Invincible: true } guest && guest.IsStanding() && !IsCarried(guest.Object)
        && guest.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true } ? guest : null;

    /// <summary>The same for skills.</summary>
    internal static bool GuestTakesSkills => GuestsTurn is { TakesSkills: true };

    /// <summary>The same for friends who are called.</summary>
    internal static bool GuestTakesCalled => GuestsTurn is { TakesCalled: true };

    /// <summary>They strike in vain there: steps go before blows, also towards him.</summary>
    internal static bool GuestWantsSteps(CharacterState hero) => GuestsTurn?.WantsSteps(hero) == true;

    /// <summary>What a guest or a crowd is at asks for a place: one walks there oneself.</summary>
    internal static bool IsAskedToWalk => StoryRules.IsEarlyOrdinary && !HomeBell.IsDance && CharacterManager.Steered is { } hero
        && (GuestCalls != null && !GuestTakesBlows || GuestsTurn is { TakesFeet: true } || instance.Alive()?.Sight?.IsLeftTo(hero) == true);

    /// <summary>A guest is at his own trick, or a crowd asks for a place, or one is only learning to strike: no blow of theirs carries the player's hero off.</summary>
    internal static bool WantsHeroThere => Global.isFightGuide || GuestIsAtTrick
        || CharacterManager.Steered is { } hero && instance.Alive() is { } scene && (scene.Errand != null || scene.Sight?.IsLeftTo(hero) == true);

    /// <summary>He is at his own trick: friends play along.</summary>
    public static bool GuestIsAtTrick => GuestsTurn != null;

    /// <summary>He belongs where his trick has him: neither does he run about, nor is he there to be fought.</summary>
    internal static bool GuestIsTied => GuestsTurn is { IsThere: false } && GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { mCurSkillStatus: SkillStatus.run };

    /// <summary>Somebody has them on their back, or is that one: they are neither in each other's way, nor seen beside each other.</summary>
    public static bool IsCarried(SceneObject who) => GuestsMind?.Carries(who) == true || instance.Alive()?.Carries(who) == true;

    /// <summary>The battle is decided: the world holds its breath, then people talk, and it is won. Only the first who says so counts.</summary>
    /// <param name="guest">Whom it met; null where nobody fell for it.</param>
    internal void EndWithFall(CharacterState? guest)
    {
        if (IsDecided)
            return;
        IsDecided = true;
        Time.Factor = SlowMotion;
        if (guest != null)
        {
            ThirdCamera.instance.Alive()?.WatchFall(guest);
            CalmOthers();
        }

        CDTimer.GetInstance().AddCD(FallSeconds, (_, _) =>
        {
            Time.Factor = 1;
            if (this != null)
                DungeonOverHandle(guest);
        });
    }

    /// <summary>They came with their guest: once he is calm, so are they.</summary>
    private void CalmOthers()
    {
        foreach (var other in enemy.Where(static unit => unit.IsStanding() && unit.state == Modestatus.Monster).ToArray())
            other.HandleDieLogic(null, false);
    }

    /// <summary>They lie there until they get up.</summary>
    internal virtual bool Keeps(CharacterState calmed) => calmed == bossCs && StoryRules.IsStory && (!isDungeonsEnd || isWin) || isDungeonsEnd && isWin && calmed.state == Modestatus.Boss;

    /// <summary>Whoever has been calmed and got up, as one sees them.</summary>
    internal ModelRenderer? Risen => risen.Alive()?.GetComponent<ModelRenderer>().Alive();

    internal static bool HasRisen(CharacterState calmed) => instance.Alive()?.risen == calmed;

    /// <summary>Nobody who has been calmed lies there while others talk or cheer.</summary>
    private void RaiseGuest()
    {
        if (!StoryRules.IsStory || bossCs.Alive() is not { isDie: true } guest || HasRisen(guest) || guest.GetComponent<ModelRenderer>() is not { } body)
            return;
        risen = guest;
        if (player is { } hero && BattleUtil.V3ToV2Dis(guest.Object.Position, hero.Object.Position) > NearWinners)
            guest.Object.Position = PlaceBeside(hero, guest.Object) ?? guest.Object.Position;
        body.Peace = 1;
        if (body.TurnedOver != 0)
            body.Roll(Vector3.UnitZ, 0, 0, 0); // nobody says their last words head over heels
        body.Play("idle");
    }
}
