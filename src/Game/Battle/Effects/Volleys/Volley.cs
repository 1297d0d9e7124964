using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The flying things of one cast: children of its effect that are called "piece". The last one's first hit ends them all.
/// </summary>
internal sealed class Volley
{
    /// <summary>These foes' volleys hang in the air before they go, at least until their warning is over.</summary>
    private static readonly Dictionary<string, float> Pauses =
        new() { ["gw_090"] = 1, ["boss_025"] = 1, ["boss_028"] = 1.3f, ["boss_033"] = 1.3f };

    private readonly EffectTrackBase owner;
    private readonly Action<List<CharacterState>> hit;
    private readonly List<FlyEffect> flyEffects = [];
    private readonly List<CharacterState> mAllMonsters = [];
    private readonly List<CharacterState> struck = [];

    /// <param name="path">Effects of the owner's skill: what flies has the same with "_piece" behind it.</param>
    /// <param name="hit">Hurts whoever was met.</param>
    public static void Begin(EffectTrackBase owner, string path, Action<List<CharacterState>> hit) =>
        new Volley(owner, hit).Begin(path);

    private Volley(EffectTrackBase owner, Action<List<CharacterState>> hit) => (this.owner, this.hit) = (owner, hit);

    private void Begin(string path)
    {
        if (Pauses.TryGetValue(owner.attackerCs.Alive()?.GetMobaName() ?? "", out var pause)
            && owner.attackerCs!.GetComponent<EffectBossWarn>() is { IsFree: false } warning)
        {
            pause = MathF.Max(pause, warning.Lands - Time.Seconds);
        }

        foreach (var place in owner.Object.Children)
        {
            var isPiece = place.Name.StartsWith("piece", StringComparison.Ordinal);
            if (!isPiece && place.Name != "1")
                continue;
            var piece = place.AddComponent<FlyEffect>();
            piece.isHitEvent = Play;
            piece.Begin(owner, BattleUtil.AddEffectTo(path + "_piece", place, "", null, null), pause, isPiece);
            flyEffects.Add(piece);
        }
    }

    private void Play(FlyEffect piece, List<CharacterState> met)
    {
        var row = owner.mCurSkillNode!;
        if (row.range_type == rangeType.spurting)
            owner.Bomb(piece.Object);
        struck.Clear();
        foreach (var unit in met)
        {
            if (row.range_type == rangeType.canBlock && mAllMonsters.Contains(unit))
                continue;
            mAllMonsters.Add(unit);
            struck.Add(unit);
        }

        hit(struck);
        if (!row.isPierce && piece == flyEffects[^1])
            EffectPool.Instance.Despawn(owner.Object, true);
    }
}
