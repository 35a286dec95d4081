/*
 * Divides the plane along the lines of obstacle edges, so that a search can skip whatever lies
 * behind a line out of its reach. The build picks one edge per node, sorts the others to its left
 * or right, cuts those that cross its line, and recurses into both groups. Two queries walk the
 * finished tree: one hands an agent the edges near it, the other checks whether a disc can move
 * between two points. The corners must be linked through next_ before the build, and obstacles
 * added later are found only after another build.
 */
using System;
using System.Collections.Generic;

namespace RVO;

// The tree of the obstacles' edges.
public sealed partial class KdTree
{
    /// <summary>
    /// One edge of an obstacle. <see cref="left_"/> has the edges to the left of its line, <see cref="right_"/> those to the right.
    /// </summary>
    private sealed class ObstacleTreeNode
    {
        /// <summary>
        /// The edge runs from this corner to its next_. An edge in a node is not passed down to the
        /// children, so later cuts leave it whole.
        /// </summary>
        public Obstacle obstacle_ = null!;
        public ObstacleTreeNode? left_;
        public ObstacleTreeNode? right_;
    }

    private enum Side
    {
        Left,
        Right,
        Both,
    }

    /// <summary>
    /// Stays null if there are no obstacles. The queries take that as no neighbours and a clear
    /// view.
    /// </summary>
    private ObstacleTreeNode? obstacleTree;

    /// <summary>
    /// Builds the tree. Edges that lie on both sides of a node's line are cut in two there, and the new corners are added to the list.
    /// </summary>
    internal void BuildObstacleTree(List<Obstacle> obstacles) => obstacleTree = BuildObstacleTree(new List<Obstacle>(obstacles), obstacles);

    /// <summary>
    /// Here `obstacles` holds the edges still to be placed, and `all` receives the new corners.
    /// They must be different lists: Cut appends to `all`, and the loop would otherwise visit the
    /// new edges too and place them twice.
    /// </summary>
    private static ObstacleTreeNode? BuildObstacleTree(List<Obstacle> obstacles, List<Obstacle> all)
    {
        if (obstacles.Count == 0)
            return null;

        int optimalSplit = FindOptimalSplit(obstacles);
        Obstacle split1 = obstacles[optimalSplit];
        Obstacle split2 = split1.next_;
        List<Obstacle> leftObstacles = new();
        List<Obstacle> rightObstacles = new();
        for (int j = 0; j < obstacles.Count; j++)
        {
            if (j == optimalSplit)
                continue;

            Obstacle edge = obstacles[j];
            switch (SideOf(split1, edge))
            {
                case Side.Left:
                    leftObstacles.Add(edge);
                    break;
                case Side.Right:
                    rightObstacles.Add(edge);
                    break;
                default:
                    // The ends lie on opposite sides here, so the start alone decides. After Cut,
                    // `edge` is the half from its start to the line and `rest` the half beyond, so
                    // each half fits on one side.
                    bool startsLeft = RVOMath.leftOf(split1.point_, split2.point_, edge.point_) > 0.0;
                    Obstacle rest = Cut(edge, split1, all);
                    (startsLeft ? leftObstacles : rightObstacles).Add(edge);
                    (startsLeft ? rightObstacles : leftObstacles).Add(rest);
                    break;
            }
        }

        return new ObstacleTreeNode
        {
            obstacle_ = split1,
            left_ = BuildObstacleTree(leftObstacles, all),
            right_ = BuildObstacleTree(rightObstacles, all),
        };
    }

    /// <summary>
    /// The tolerance applies to the result of leftOf, which is the distance from the line times the
    /// line's length. An edge along the line passes both tests and counts as Left, because that is
    /// tested first. For the line from (0,0) to (4,0), an edge from (1,0) to (1,3) gives 0 and 12,
    /// so it is Left and not Both.
    /// </summary>
    private static Side SideOf(Obstacle line, Obstacle edge)
    {
        double start = RVOMath.leftOf(line.point_, line.next_.point_, edge.point_);
        double end = RVOMath.leftOf(line.point_, line.next_.point_, edge.next_.point_);
        if (start >= -RVOMath.RVO_EPSILON && end >= -RVOMath.RVO_EPSILON)
            return Side.Left;
        if (start <= RVOMath.RVO_EPSILON && end <= RVOMath.RVO_EPSILON)
            return Side.Right;
        return Side.Both;
    }

    /// <summary>Returns the index of the edge whose line divides the others most evenly.</summary>
    private static int FindOptimalSplit(List<Obstacle> obstacles)
    {
        int optimalSplit = 0;
        // No edge can have more than Count - 1 others on a side, so the first one always beats
        // these starting values.
        int minLeft = obstacles.Count;
        int minRight = obstacles.Count;
        for (int i = 0; i < obstacles.Count; i++)
        {
            int leftSize = 0;
            int rightSize = 0;
            bool isBetter = true;
            for (int j = 0; j < obstacles.Count && isBetter; j++)
            {
                if (i == j)
                    continue;
                Side side = SideOf(obstacles[i], obstacles[j]);
                // An edge that crosses the line counts on both sides, since the cut would add one
                // half to each.
                if (side != Side.Right)
                    leftSize++;
                if (side != Side.Left)
                    rightSize++;
                // The counts only grow, so once an edge is no better than the best so far, the
                // rest of its count can be skipped.
                isBetter = IsBetterSplit(leftSize, rightSize, minLeft, minRight);
            }
            if (isBetter)
            {
                minLeft = leftSize;
                minRight = rightSize;
                optimalSplit = i;
            }
        }
        return optimalSplit;
    }

    /// <summary>
    /// The larger side decides, then the smaller one: 5 and 4 beat 6 and 3. On a tie the earlier
    /// edge stays.
    /// </summary>
    private static bool IsBetterSplit(int left, int right, int bestLeft, int bestRight) =>
        RVOMath.compareFloatPair(Math.Max(left, right), Math.Min(left, right), Math.Max(bestLeft, bestRight), Math.Min(bestLeft, bestRight))
        < 0;

    private static Obstacle Cut(Obstacle edge, Obstacle line, List<Obstacle> all)
    {
        Obstacle end = edge.next_;
        Vector2 lineVector = line.next_.point_ - line.point_;
        // The share of the edge that lies before the line. For the line from (0,0) to (1,0) and an
        // edge from (2,-1) to (2,3) it is -1 / -4 = 0.25, which puts the new corner at (2,0). The
        // divisor is not 0, because the ends are on different sides.
        double t = RVOMath.det(lineVector, edge.point_ - line.point_) / RVOMath.det(lineVector, edge.point_ - end.point_);
        Obstacle rest = new()
        {
            point_ = edge.point_ + t * (end.point_ - edge.point_),
            previous_ = edge,
            next_ = end,
            convex_ = true,
            direction_ = edge.direction_,
            groundLayerBit_ = edge.groundLayerBit_,
            id_ = all.Count,
        };
        all.Add(rest);
        // Both neighbours are linked to the new corner, so the ring stays closed. The cut remains
        // in the obstacle, and another build starts from the shorter edges.
        edge.next_ = rest;
        end.previous_ = rest;
        return rest;
    }

    internal void ComputeObstacleNeighbors(Agent agent, double rangeSq) => QueryObstacleTree(agent, rangeSq, obstacleTree);

    private static void QueryObstacleTree(Agent agent, double rangeSq, ObstacleTreeNode? node)
    {
        if (node == null)
            return;
        Obstacle obstacle1 = node.obstacle_;
        Obstacle obstacle2 = obstacle1.next_;
        double agentLeftOfLine = RVOMath.leftOf(obstacle1.point_, obstacle2.point_, agent.pos);
        QueryObstacleTree(agent, rangeSq, agentLeftOfLine >= 0.0 ? node.left_ : node.right_);

        // Squared distance of the agent from the whole line, which nothing behind the line can
        // undercut. With the edge from (0,0) to (4,0) and the agent at (1,-2), it is 64 / 16 = 4.
        double distSqLine = RVOMath.sqr(agentLeftOfLine) / RVOMath.absSq(obstacle2.point_ - obstacle1.point_);
        if (distSqLine < rangeSq)
        {
            // The corners run counter-clockwise, so the outside of an edge is on its right. Only edges that face the agent can block it.
            if (agentLeftOfLine < 0.0)
                agent.InsertObstacleNeighbor(obstacle1, rangeSq);
            QueryObstacleTree(agent, rangeSq, agentLeftOfLine >= 0.0 ? node.right_ : node.left_);
        }
    }

    internal bool QueryVisibility(Vector2 q1, Vector2 q2, double radius, ref Vector2 intersect) =>
        QueryVisibility(q1, q2, radius, ref intersect, obstacleTree);

    /// <summary>
    /// Stops at the first blocking edge in tree order, which need not be the nearest to q1.
    /// `intersect` is written only in that case.
    /// </summary>
    private static bool QueryVisibility(Vector2 q1, Vector2 q2, double radius, ref Vector2 intersect, ObstacleTreeNode? node)
    {
        if (node == null)
            return true;
        Obstacle obstacle1 = node.obstacle_;
        Obstacle obstacle2 = obstacle1.next_;
        double q1LeftOfI = RVOMath.leftOf(obstacle1.point_, obstacle2.point_, q1);
        double q2LeftOfI = RVOMath.leftOf(obstacle1.point_, obstacle2.point_, q2);
        double invLengthI = 1.0 / RVOMath.absSq(obstacle2.point_ - obstacle1.point_);
        double radiusSq = RVOMath.sqr(radius);
        // If both ends are on the same side and at least the radius away, so is the whole way
        // between them, and the other side needs no search.
        bool farFromLine = RVOMath.sqr(q1LeftOfI) * invLengthI >= radiusSq && RVOMath.sqr(q2LeftOfI) * invLengthI >= radiusSq;

        if (q1LeftOfI >= 0.0 && q2LeftOfI >= 0.0)
            return QueryVisibility(q1, q2, radius, ref intersect, node.left_)
                && (farFromLine || QueryVisibility(q1, q2, radius, ref intersect, node.right_));
        if (q1LeftOfI <= 0.0 && q2LeftOfI <= 0.0)
            return QueryVisibility(q1, q2, radius, ref intersect, node.right_)
                && (farFromLine || QueryVisibility(q1, q2, radius, ref intersect, node.left_));

        // An edge blocks only movements that start on its right, which is the outside of the obstacle.
        if (q1LeftOfI < 0.0 && IsBlockedBy(obstacle1.point_, obstacle2.point_, q1, q2, radius, ref intersect))
            return false;
        return QueryVisibility(q1, q2, radius, ref intersect, node.left_) && QueryVisibility(q1, q2, radius, ref intersect, node.right_);
    }

    /// <summary>
    /// Returns true if the edge crosses the line through q1 and q2, or if one of its ends is within the radius of this line.
    /// <paramref name="intersect"/> is roughly where a disc that moves from q1 to q2 stops then.
    /// </summary>
    private static bool IsBlockedBy(Vector2 end1, Vector2 end2, Vector2 q1, Vector2 q2, double radius, ref Vector2 intersect)
    {
        double point1LeftOfQ = RVOMath.leftOf(q1, q2, end1);
        double point2LeftOfQ = RVOMath.leftOf(q1, q2, end2);
        // Not 0, because the caller gets here only with q1 to the right of the edge's line and q2
        // to the left.
        double lengthSq = RVOMath.absSq(q2 - q1);
        double dist1Sq = RVOMath.sqr(point1LeftOfQ) / lengthSq;
        double dist2Sq = RVOMath.sqr(point2LeftOfQ) / lengthSq;
        double radiusSq = RVOMath.sqr(radius);
        // The corners lie on different sides of the way. Moving from (1,-3) to (1,3) with radius
        // 0.5 against the edge from (0,0) to (4,0), end1 is 1 away from the way, so the disc stops
        // at (1,-0.5).
        if (point1LeftOfQ * point2LeftOfQ < 0.0)
            intersect = end1 + Math.Sqrt(dist1Sq) * RVOMath.normalize(end2 - end1) - radius * RVOMath.normalize(q2 - q1);
        else if (dist1Sq <= radiusSq)
            intersect = end1 + radius * RVOMath.normalize(q1 - end1);
        else if (dist2Sq <= radiusSq)
            intersect = end2 + radius * RVOMath.normalize(q1 - end2);
        else
            return false;
        return true;
    }
}
