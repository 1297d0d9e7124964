using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Stacks wobble beside the way: whoever runs past one brings it down before the chaser, or on their head.
public partial class SceneToEscape
{
    /// <summary>
    /// Between every so many points of the way a stack wobbles at its edge. It keeps the chaser busy, who feels it at the end,
    /// too.
    /// </summary>
    private const int FirstStack = 2, StackEvery = 3;

    private const float Edge = 1.3f, Between = 0.25f, BusySeconds = 1.5f, EarlyBruise = 0.05f, Bruise = 0.11f;

    /// <summary>
    /// In a tale there are three, each larger than the last one. The first is so near to the middle of the way that whoever runs there
    /// bumps into it; to the others gold leads. So many paces before the gate whoever chases slides past.
    /// </summary>
    private const int FirstInTale = 3;

    private const float InTheWay = 0.6f, BesideTheWay = 1.6f;

    private const float Grows = 0.3f, LastPaces = 9;

    /// <summary>One sees whom a stack hits.</summary>
    private const float SeenFalling = 0.9f;

    private const float InSight = 6, LookPeriod = 0.2f, UntilSeen = 0.6f;

    private readonly List<WobblyStack> stacks = [];
    private int bruises;

    /// <summary>The next stack on the way.</summary>
    public override SceneObject? Beckons =>
        StarBoss == null || bossSmEnd == null || Steered is not { } hero ? GuestCalls : tale.Alive() is { Charges: true } ? null
        : stacks.Where(stack => stack.Alive() is { IsStanding: true } && LeftFrom(stack.Object) < LeftFrom(hero.Object) - Between)
            .MaxBy(stack => LeftFrom(stack.Object)).Alive()?.Object;

    private void PutStacks()
    {
        var way = CharacterManager.GetOrCreate().autos ?? [];
        for (var i = tale != null ? FirstInTale
            : FirstStack; i + 1 < way.Length && LeftFrom(way[i]) > LeftFrom(teTigger!.Object) + Edge; i += StackEvery)
        {
            var (from, along) = (way[i].Position, way[i + 1].Position - way[i].Position);
            var aside = tale == null ? Edge : stacks.Count == 0 ? InTheWay : -BesideTheWay;
            var side = Vector3.Normalize(Maths.RightOf(along)) * (stacks.Count % 2 == 0 ? aside : -aside);
            Func<Vector3?> chaser = () => StarBoss.Alive()?.GetComponent<ModelRenderer>()?.Foot;
            stacks.Add(tale == null ? WobblyStack.Put(Object, from + along * Between + side, Trip)
                : tale.Charges ? WobblyStack.Put(Object, from + along * Between, Trip, 1 + Grows * stacks.Count, chaser,
                    isForHero: false)
                : WobblyStack.Put(Object, from + along * Between + side, Trip, 1 + Grows * stacks.Count, chaser));
        }

        if (tale != null)
            tale.Stacks = stacks.Count;
        UIESGold.instance.Alive()?.Begin(countsHits: StarOf(StarKind.Hits) >= 0);
    }

    /// <summary>Said when the first one can be seen.</summary>
    private void TellOfStack()
    {
        if (StarBoss != null && (CharacterManager.Steered is not { } hero
            || !stacks.Exists(stack =>
                stack.Alive() is { } near && Vector3.Distance(near.Object.Position, hero.Object.Position) < InSight)))
            return;
        CancelCalls(TellOfStack);
        if (StarBoss != null && tale != null)
            DeedLine.Begin(tale);
        else if (StarBoss != null)
            FirstTimes.Remind("StackMeetsChaser");
    }

    /// <summary>The stack falls before the chaser's feet, or on their head.</summary>
    private void Trip(CharacterState hero)
    {
        FirstTimes.Learn("StackMeetsChaser");
        if (tale != null)
        {
            tale.Bury(BusySeconds);
            FirstCamera.instance.Alive()?.Stay(SeenFalling);
            FirstCamera.instance.Alive()?.Tremble(Shaken);
        }
        else
            bruises++;

        RushOn(hero);
        HoldUp(BusySeconds);
    }

    /// <summary>What fell before the chaser's feet is felt here, once one sees whom it hurts.</summary>
    private IEnumerator ShowBruises(CharacterState last)
    {
        if (GameLibrary.isBossChuChang)
        {
            yield return Wait.For(static () => !GameLibrary.isBossChuChang);
            yield return Wait.Seconds(UntilSeen);
        }

        if (last.IsStanding())
            last.Hp((int)(last.maxHp * (StoryRules.IsEarly ? EarlyBruise : Bruise) * bruises), HUDType.DamagePlayer, true,
                Steered, false);
    }
}
