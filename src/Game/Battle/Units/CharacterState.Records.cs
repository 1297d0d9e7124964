using Harbour.Engine;

namespace Harbour.Game;

// What records of battles keep of the unit.
public sealed partial class CharacterState
{
    private string? replayId;

    /// <summary>Its name in the record; empty when it isn't recorded.</summary>
    public string ReplayId => replayId ??= GetComponent<ReplayElementBase>()?.replayId ?? "";

    /// <summary>Writes down all damage that a unit did.</summary>
    public static void RecordDamage(string replyId, float dmg)
    {
        if (ReplaySystem.Instance is { } system && system.ascertain.CanRecordDamage(replyId))
            system.elementDict[replyId].onRecordDamage!(replyId, (int)MathF.Abs(dmg));
    }

    public static void SetReplayDamage(CharacterState attacker, int dmg)
    {
        if (attacker.ReplayArenaPlayer is { } row)
            row.damage = dmg;
    }

    private void RecordDeath(CharacterState? attacker)
    {
        if (ReplaySystem.Instance is { } system && system.ascertain.CanRecordDeath(this))
            system.elementDict[ReplayId].onDeath!(attacker.Alive()?.ReplayId ?? "");
    }
}
