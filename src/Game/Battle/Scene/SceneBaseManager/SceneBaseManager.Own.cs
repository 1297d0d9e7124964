using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What only single battles answer otherwise: everybody else asks here, and doesn't know which one runs.
public partial class SceneBaseManager
{
    /// <summary>A newcomer is being taught.</summary>
    public virtual bool IsLesson => false;

    /// <summary>What is said when a button calls somebody, if not the name of what they can do.</summary>
    public virtual string? AnnouncementOf(int button) => null;

    /// <summary>An attribute of a monster as it counts here.</summary>
    public virtual float AttributeOf(MonsterData monster, AttrType type) => Formula.GetNewSingleAttribute(monster, type);

    /// <summary>The server tells what this one does: their own blow counts for nothing.</summary>
    public virtual bool IsToldByServer(CharacterState struck, CharacterState attacker) => false;

    /// <summary>The hero has stepped where others wait for it.</summary>
    public virtual void ReachTrigger() { }

    /// <summary>The escorted cart waits until a boss is dealt with.</summary>
    public virtual void HoldCart() { }

    /// <summary>Where the player could do more just now than in the fight; the arrow points there. Nobody goes there on auto.</summary>
    public virtual SceneObject? Beckons => GuestCalls;

    /// <summary>What all of the fight is about: whoever fights beside it sees it.</summary>
    internal virtual SceneObject? Guarded => null;

    /// <summary>What foes are up to together just now: that is what one should look at.</summary>
    internal virtual CrowdAct? Sight => null;

    /// <summary>Whom the line that says what to do is about: a blow is for that one, whoever else stands nearer.</summary>
    internal virtual CharacterState? Named => Sight?.Named;

    /// <summary>The player's hero has left red ground at the last moment, unhurt.</summary>
    internal virtual void NoteDodge(CharacterState hero) { }

    /// <summary>Where, once whoever steers is near enough to see it.</summary>
    public Vector3? TogetherAt => Sight is { IsSeen: true } act ? act.Place : null;

    /// <summary>Somebody on the road still waits for the cart that the player drives.</summary>
    internal virtual bool IsRoadLeft => false;

    /// <summary>The player drives, that way.</summary>
    internal virtual Vector3? DrivesTo => null;

    /// <summary>The guest has called his people, and they do something together.</summary>
    internal virtual void LetPlay(CrowdAct act, IEnumerable<CharacterState> who) => act.End();

    /// <summary>Something of the level carries them.</summary>
    private protected virtual bool Carries(SceneObject who) => false;

    /// <summary>Somebody who stands there, and would like something to eat.</summary>
    internal virtual ModelRenderer? Hungry(int turn) => null;

    /// <summary>What the last words speak of, and from where one sees it.</summary>
    internal virtual (Vector3 Eye, Vector3 At)? SpokenOf => null;

    /// <summary>Something has fallen into the fire that one looks after.</summary>
    internal virtual void Smother(float share) { }

    /// <summary>Somebody there has been sent home, or fed: it burns better.</summary>
    internal virtual void Kindle(float share) { }

    /// <summary>What would win the third star just now: it shines.</summary>
    public virtual SceneObject? Dare => null;

    /// <summary>Leaves one more thing there to be used, where there are such things.</summary>
    internal virtual Plaything? Put(PlaythingNode row) => null;

    /// <summary>What the player's hero wears protects them while they cast this.</summary>
    internal virtual bool Shelters(SkillNode skill) => false;

    /// <summary>How many times its usual damage a blow counts here.</summary>
    public virtual float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) => 1;

    /// <summary>What a blow that was warned of costs here in the end.</summary>
    /// <param name="damage">What it would cost anywhere.</param>
    /// <param name="isFirst">Later beats of the same mark follow each other too fast to get away.</param>
    public virtual int CostOfWarned(CharacterState struck, CharacterState attacker, int damage, bool isFirst) => damage;

    /// <summary>Where there are no stars to win: the sign that stands in their place, and what was done for it.</summary>
    public virtual (string Icon, string Words) Deed => ("trophy", "");

    /// <summary>What the mode has the player collect.</summary>
    public virtual int GetCollectionCount() => 0;
}
