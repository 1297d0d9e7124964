using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One of several zones that a cast lays out. It strikes at once, unless its row has beats.</summary>
public sealed class EffectMultiZoneAoe : EffectAOE
{
    protected override void Play()
    {
        if (isContinue)
        {
            base.Play();
            return;
        }

        SetPosition();
        GetDamageRange();
        Hit(mCurMonsters);
    }
}
