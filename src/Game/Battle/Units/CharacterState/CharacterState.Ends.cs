using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What becomes of a plain foe with the last blow: it fits who they are and how they were struck, and no two in a row are alike. One sees it; the rules don't.
public sealed partial class CharacterState
{
    /// <summary>So far somebody runs until they are gone; who doesn't fly goes this share of the way.</summary>
    private const float Flees = 6, Drops = 0.45f;

    /// <summary>A top stands still after so long, and tips over.</summary>
    private const float StandsStill = 0.75f;

    /// <summary>Stars go round so high above where somebody sits, in heights.</summary>
    private const float StarsHigh = 1.05f, StarSeconds = 1.3f;
    private const string SeesStars = "Effect/Prefabs/Item/dazed";

    private Downfall HowItEnds(CharacterState attacker, float height)
    {
        ReadOnlySpan<Downfall> fitting = height >= Large * UsualHeight ? [Downfall.Sat, Downfall.Sunk, Downfall.Spun]
            : !attacker.IsMainHero ? [Downfall.Sat, Downfall.Fled, Downfall.Spun]
            : LastBlow is { site: >= Cheer.FirstGreatSkill } ? [Downfall.Popped, Downfall.Sunk, Downfall.Bowled]
            : LastBlow is { site: > 0 } or { IsLastOfRow: true } ? [Downfall.Bowled, Downfall.Popped, Downfall.Spun]
            : [Downfall.Sat, Downfall.Bowled, Downfall.Spun];
        return SceneBaseManager.instance.Alive()?.GetComponent<Bodies>().Alive()?.NextEnd(fitting) ?? fitting[0];
    }

    /// <summary>What their body does meanwhile, over lying there.</summary>
    private void ActEnd(Downfall how, float lands)
    {
        var pose = how switch { Downfall.Sat => "sat", Downfall.Fled => "run", Downfall.Spun or Downfall.Sunk => "control", _ => null };
        if (pose == null)
            return;
        foreach (var skin in skins)
            skin.Alive()?.Act(pose, hold: float.PositiveInfinity);
        if (how == Downfall.Spun)
            CallLater(TipOver, StandsStill);
        else if (how != Downfall.Fled)
            CallLater(SeeStars, lands);
    }

    private void TipOver()
    {
        foreach (var skin in skins)
            skin.Alive()?.StopActing();
        Thud();
    }

    private void SeeStars()
    {
        if (GetComponent<ModelRenderer>() is { Enabled: true } body)
            EffectPool.Instance.Show(SeesStars, body.Lying + Vector3.UnitY * (ThirdCamera.HeightOf(Object) * StarsHigh), StarSeconds);
    }
}
