using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A coat stand comes buttoned up, and buttons up again: as long as its shield holds, belts close the coat. One after the other bursts, and its button flies off.</summary>
internal sealed class ButtonedCoat : Component
{
    /// <summary>The first shield, as a share of all health: plain blows would take long.</summary>
    private const float FirstShield = 0.6f;

    /// <summary>Whoever has been told to use a skill, and has used one so near, has done so, whatever it met: the coat opens so long after it, if the skill hasn't opened it by then.</summary>
    private const float Near = 4.5f, Lands = 0.7f, Passes = 1.2f;

    /// <summary>All belts of a shut coat. With each that has burst it is drawn with the next of <see cref="Model.Weapons"/>, and is open with none of them.</summary>
    private const int Belts = 3;

    /// <summary>How a button flies: from so high on the body, as shares of its height, so far, and so long. The first ones fly to the sides, the last to whoever looks on.</summary>
    private const float Lowest = 0.3f, Apart = 0.13f, Far = 1.5f, High = 1.5f, Flies = 0.6f, Between = 0.07f, Spins = 3, Lies = 0.7f;
    private static readonly float[] Ways = [125, -125, 180];

    private CharacterState stand = null!;
    private float whole;
    private int shut;

    protected override void OnStarted()
    {
        stand = GetComponent<CharacterState>()!;
        if (StoryRules.IsEarlyOrdinary && CharacterManager.IsSteered && !BattleUtil.IsBoss(stand.CharData))
            stand.MagicShields = FirstShield * stand.maxHp;
    }

    protected override void OnFrame()
    {
        var shield = stand.isDie ? 0 : stand.MagicShields;
        whole = shield == 0 ? 0 : Math.Max(whole, shield);
        var left = shield == 0 ? 0 : Math.Max(1, (int)MathF.Ceiling(Belts * (shield / whole)));
        if (left != shut && GetComponent<ModelRenderer>() is { } body)
        {
            for (var belt = left; belt < shut && body.IsActiveAndEnabled; belt++)
                Burst(body, belt, (belt - left) * Between);
            (shut, body.Weapon) = (left, left == 0 ? 0 : Belts + 1 - left);
        }

        if (shut > 0 && IsMeant() && SceneBaseManager.instance.Alive() is HeroTeamScene battle)
            battle.OpenCoat(stand);
    }

    private bool IsMeant() => StoryRules.IsEarly && CharacterManager.Steered is { LastCast: { Skill.site: > 0 } cast } hero && Time.Seconds - cast.At is > Lands and < Passes
        && BattleUtil.ReachPos(stand.Object.Position, hero.Object.Position, Near);

    private void Burst(ModelRenderer body, int belt, float later)
    {
        var (foot, high, size) = (body.Foot, ThirdCamera.HeightOf(Object), Object.LocalScale.Y);
        var button = new SceneObject("Button", Object.Parent) { Position = foot + Vector3.UnitY * (high * (Lowest + belt * Apart)), LocalScale = new Vector3(size) }.LookLike("coat_button");
        var to = foot + Maths.Towards(Maths.Bearing(ThirdCamera.Into) + Ways[belt], Far * size);
        Tossed.Begin(button, () => to, High, Flies + later, Spins);
        button.Destroy(Flies + later + Lies);
    }
}
