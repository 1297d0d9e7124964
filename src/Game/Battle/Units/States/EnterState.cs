using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells when a unit's entrance is over.</summary>
public sealed class EnterState : StateBehaviour
{
    public override void OnExit(Animator animator, StateInfo state, int layer)
    {
        if (animator.GetComponent<CharacterState>() is { } unit)
            unit.OnEnterOver?.Invoke(unit);
    }
}
