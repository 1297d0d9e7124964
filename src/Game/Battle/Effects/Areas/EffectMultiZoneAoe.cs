using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One of several zones that a cast lays out; it strikes at once.</summary>
public sealed class EffectMultiZoneAoe : EffectAOE
{
    public override void SetPosition()
    {
        const float far = 2;
        if (!IsBoss("boss_023", 1))
            return;
        Object.Position = attackerCs!.Object.Position + Object.Forward * Chance.Range(0, far) + Object.Right * Chance.Range(-far, far);
        BeginLooksHere();
    }

    protected override void Play()
    {
        SetPosition();
        GetDamageRange();
        Hit(mCurMonsters);
    }
}
