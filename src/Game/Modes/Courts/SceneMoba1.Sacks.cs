using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In a match the hostile tower slings a sack of sand at the player's hero while both heroes fight. Who stands it out is hurt; who steps aside has it
// burst before the rival's feet. Nobody steps aside on auto.
public partial class SceneMoba1
{
    private const long InSand = 306000017;
    private const float SackEvery = 7, InFight = 3, SandShare = 0.15f;

    private float nextSack;

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        if (isDungeons || IsOver || Time.Seconds < nextSack || CharacterManager.playerCS.Alive() is not { isDie: false } hero || RivalBeside(hero.Object.Position) == null
            || (TowerRed.Alive() is { isDie: false } tower ? tower : CampRed).Alive()?.GetComponent<Tower_AI>() is not { } slinger)
            return;
        nextSack = Time.Seconds + SackEvery;
        slinger.SlingAt(hero.Object.Position, hero, fallen =>
        {
            if (CharacterManager.Steered is not { } dodger || fallen.Covers(dodger.Object.Position) || RivalBeside(fallen.Middle.From) is not { } rival)
                return;
            rival.AddStatesOf(InSand, dodger);
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("SackMissed"));
            rival.Hp((int)(rival.maxHp * SandShare), HUDType.DamagePlayer, true, dodger, false);
        });
    }

    private CharacterState? RivalBeside(Vector3 place) =>
        herosRed.Find(rival => rival.Alive() is { isDie: false } && Vector3.Distance(rival!.Object.Position, place) < InFight);
}
