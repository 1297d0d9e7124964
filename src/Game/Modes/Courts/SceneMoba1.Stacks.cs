using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the story's duel crates wobble beside the hostile tower, later beside the base: a push has them fall on it, and on whoever
// stands there. Nobody does so on auto.
public partial class SceneMoba1
{
    private const long UnderCrates = 306000012;
    private const float FirstStack = 12, NextStack = 15, Share = 0.3f, Near = 3;

    private static readonly Vector3 BesideTower = new(-1.2f, 0, -1.5f);

    private WobblyStack? stack;

    private CharacterState? Besieged =>
        TowerRed.Alive() is { isDie: false } tower ? tower : CampRed.Alive() is { isDie: false } camp ? camp : null;

    public override SceneObject? Beckons => stack.Alive() is { IsStanding: true } ? stack!.Object : null;

    private void PutStack()
    {
        if (stack.Alive() is { IsStanding: true } old)
            old.Object.Destroy();
        if (IsOver || Besieged is not { } building
            || !Navigation.Nearest(building.Object.Position + BesideTower, out var place, Near, Navigation.WalkMask))
            return;
        stack = WobblyStack.Put(Object, place, hero => Topple(building, hero));
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("StackAtTower"));
    }

    private void Topple(CharacterState building, CharacterState hero)
    {
        CallLater(PutStack, NextStack);
        foreach (var rival in herosRed)
        {
            if (rival.IsStanding() && Vector3.Distance(rival.Object.Position, building.Object.Position) < Near)
                rival.AddStatesOf(UnderCrates, hero);
        }

        building.Hp((int)(building.maxHp * Share), HUDType.DamagePlayer, true, hero, false);
    }
}
