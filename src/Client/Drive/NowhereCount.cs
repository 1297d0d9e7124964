using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// The stretches in which whoever steers gets nowhere, whatever they try: no foe loses anything, comes or goes, nobody is hurt, they are where they were, and no new order stands there. So long one waits for a game before one puts it away.
/// </summary>
internal sealed class NowhereCount
{
    private const float Long = 8, Moves = 0.003f, Walks = 3;

    private readonly List<string> stretches = [];
    private CharacterState? hero;
    private Vector3 place;
    private float from = Time.Seconds, lasts, told, foes, health;
    private int count;
    private string? order, at;

    /// <param name="words">What stands in the corner without a tick; nothing while nothing does.</param>
    public void Look(string? words, CharacterState who, SceneBaseManager scene, float passed)
    {
        var up = scene.enemy.FindAll(static foe => foe.IsStanding());
        var left = up.Sum(static foe => foe.hpPercent);
        if (who != hero || up.Count != count || left < foes - Moves || who.hpPercent < health - Moves || !BattleUtil.ReachPos(who.Object.Position, place, Walks) || words != null && words != order)
        {
            End();
            (hero, place, count, foes, health, order) = (who, who.Object.Position, up.Count, left, who.hpPercent, words ?? order);
        }

        lasts += passed;
        told += words == null ? 0 : passed;
        at = GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive()?.Does ?? scene.CrowdDoes ?? "no crowd";
    }

    public override string ToString()
    {
        End();
        return stretches.Count == 0 ? "never got nowhere" : $"got nowhere for {string.Join(", ", stretches)}";
    }

    private void End()
    {
        if (lasts > Long)
            stretches.Add(string.Create(CultureInfo.InvariantCulture, $"{lasts:0} s from {(int)(from * 100):000000} on in {at} ({(told > 0 ? $"{order?.ReplaceLineEndings(" ")} {told:0} s" : "told nothing")})"));
        (from, lasts, told) = (Time.Seconds, 0, 0);
    }
}
