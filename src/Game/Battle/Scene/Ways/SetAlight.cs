using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Mira wants them close together: each spark sets somebody alight and leaps to who stands nearest, skills light all whom they meet, and the last
/// spark of a row makes everybody flare up who burns.</summary>
internal sealed class SetAlight(CharacterState hero) : HeroWay(hero)
{
    private const float Leap = 2.2f, Burns = 5, Sight = 6, Share = 0.7f, FlareSeconds = 1;

    /// <summary>Who burns looks it, as by any other fire.</summary>
    private const string Fire = "Buff/burning", Flare = "Ways/flare";

    /// <summary>Half a dozen may burn at once, and one wants to see who they are.</summary>
    private const float Small = 0.6f;

    private readonly Dictionary<CharacterState, (float Until, SceneObject? Flame)> alight = [];

    public override void OnMet(CharacterState foe, SkillNode blow)
    {
        Light(foe);
        if (blow.site != 0)
            return;
        if (BattleUtil.FoesNear(foe.Object.Position, Leap).Where(other => other != foe && !IsAlight(other)).MinBy(other => Vector3.Distance(other.Object.Position, foe.Object.Position)) is { } next)
            Light(next);
        if (!blow.IsLastOfRow)
            return;
        var others = BattleUtil.FoesNear(Here, Sight).Where(IsAlight).ToArray();
        FightSounds.Tell("flare-up", foe);
        foreach (var other in others)
            Show(Flare, other.Object.Position, FlareSeconds);
        PutOut(static _ => true);
        Spread(blow, others.Where(other => other != foe), Share);
    }

    /// <summary>Whoever has fallen burns no longer, and nobody does while people talk.</summary>
    public override void Look() => PutOut(static foe => !foe.IsStanding() || UIFubenTaskDialogue.IsOpen);

    private void PutOut(Predicate<CharacterState> isOut)
    {
        foreach (var (foe, (until, flame)) in alight)
        {
            if (!isOut(foe))
                continue;
            if (Time.Seconds < until && flame.Alive() is { } shown)
                EffectPool.Instance.Despawn(shown, true);
            alight.Remove(foe);
        }
    }

    private bool IsAlight(CharacterState foe) => alight.TryGetValue(foe, out var fire) && Time.Seconds < fire.Until;

    private void Light(CharacterState foe)
    {
        if (IsAlight(foe) || foe.isDie)
            return;
        var flame = Show(Fire, foe.Object.Position, Burns, foe.Object);
        if (flame.Alive()?.GetComponent<EffectPlayer>() is { } looks)
            (looks.Size, looks.Side) = (Small, foe.state == Modestatus.Boss ? EffectSide.Friend : looks.Side);
        alight[foe] = (Time.Seconds + Burns, flame);
    }
}
