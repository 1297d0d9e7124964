using Harbour.Engine;

namespace Harbour.Game;

// Whoever waited at the end of a level is calmed, not gone: one sees them fall, they get up, say what they wanted, and stand among the winners.
public partial class SceneBaseManager
{
    /// <summary>So long one sees them fall.</summary>
    private const float FallSeconds = 1;

    /// <summary>Whoever fell further away from the player's hero comes to them.</summary>
    private const float NearWinners = 4;

    /// <summary>Who has been calmed, and got up.</summary>
    private CharacterState? risen;

    /// <summary>The last blow has fallen, or the cart is home.</summary>
    protected internal bool IsDecided { get; private set; }

    /// <summary>Whoever waits at the end of the level is there, calmed or not.</summary>
    internal bool HasGuestCome => enemy.Exists(static foe => foe.Alive() is { state: Modestatus.Boss });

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
    internal bool Keeps(CharacterState calmed) => calmed == bossCs && StoryRules.IsStory && (!isDungeonsEnd || isWin) || isDungeonsEnd && isWin && calmed.state == Modestatus.Boss;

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
        body.Play("idle");
    }
}
