using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The player's hero is an actor, too: whoever lets go of the keys sees them watch what threatens or calls them. They look at the player when nothing is going on.
public sealed partial class Bodies
{
    /// <summary>Whoever is further away threatens nobody yet.</summary>
    private const float Threatens = 8;

    /// <summary>What lies behind them they watch over their shoulder: chest and face stay open towards the player by so many degrees.</summary>
    private const float OpensUpAsTheyWatch = 55;

    /// <summary>So quickly they turn to it: one sees them do it.</summary>
    private const float WatchPace = 300;

    /// <summary>What one shows of it: where it is, and then that one wonders about it.</summary>
    private static readonly string[] HeroIsCalled = ["point", "wonder"];

    /// <summary>Whoever threatens the player's hero: a guest, unless one has to guess where he is, else the nearest foe.</summary>
    private CharacterState? Threat(CharacterState hero)
    {
        if (SceneBaseManager.GuestLetsGuess)
            return null;
        if (Guest is { } guest && guest.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true })
            return guest;
        var (nearest, least) = ((CharacterState?)null, Threatens);
        for (var i = 0; i < units.Count; i++)
        {
            if (units[i] is { isDie: false, Invisible: false } foe && foe.groupIndex != hero.groupIndex && foe.state == Modestatus.Monster && foe.Object.ActiveInTree
                && BattleUtil.V3ToV2Dis(foe.Object.Position, hero.Object.Position) is var far && far < least)
                (nearest, least) = (foe, far);
        }

        return nearest;
    }

    /// <summary>What calls them: whatever the fight asks for, or the arrow leads to.</summary>
    private static Vector3? Call => SceneBaseManager.instance.Alive()?.Beckons.Alive() is { } call && !SceneBaseManager.GuestLetsGuess ? call.Position + Vector3.UnitY
        : SceneUIManager.instance.Alive()?.guideArrow.Alive() is { IsShown: true, target: var goal } && goal.Alive() is { } there ? there.Position + Vector3.UnitY : null;

    private Vector3? Watched(CharacterState hero) => Threat(hero)?.GetComponent<ModelRenderer>()?.Face ?? Call;

    /// <summary>How they are drawn turned to it.</summary>
    private static float TurnToWatch(ModelRenderer body, Vector3 what, Vector3 intoPicture)
    {
        var own = Maths.Bearing(body.Object.Forward);
        var toIt = Maths.Bearing(what - body.Foot) - own;
        var toPlayer = MathF.IEEERemainder(Maths.Bearing(-intoPicture) - own - toIt, 360);
        if (MathF.Abs(toPlayer) > AwayFromPlayer && body.Turned != toIt)
            toPlayer = MathF.CopySign(toPlayer, MathF.IEEERemainder(body.Turned - toIt, 360)); // on the side on which they have opened up
        return toIt + Math.Clamp(toPlayer, -OpensUpAsTheyWatch, OpensUpAsTheyWatch);
    }
}
