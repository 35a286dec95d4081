using System;
using System.Collections.Generic;

namespace RVO;

// Calculates the agent's velocity for the next frame.
public sealed partial class Agent
{
    /// <summary>
    /// If the other agent has more mass, an agent makes this share of the change of velocity that avoids a collision. If the masses are
    /// equal, or the two already overlap, it makes half. It doesn't avoid an agent with less mass.
    /// </summary>
    private const double ShareOfLighter = 0.99;

    /// <summary>Margin for rounding errors in <see cref="CanKeepStanding"/>. It is much larger than these errors can get.</summary>
    private const double RoundingMargin = 1.001;

    /// <summary>
    /// Finds the velocity nearest to the preferred one with which the agent hits nothing within the time horizon. Obstacles and agents
    /// nearby add lines (<see cref="Line"/>). Each line forbids all velocities on its right side. If no velocity is left, the agent takes
    /// the one that violates the lines least.
    /// </summary>
    internal void ComputeNewVelocity(double timeStep, List<Line> lines, List<Line> projLines)
    {
        if (CanKeepStanding())
        {
            newVelocity_ = prefVelocity_;
            return;
        }

        orcaLines = lines;
        orcaLines.Clear();
        AddObstacleLines();
        int numObstLines = orcaLines.Count;
        AddAgentLines(timeStep);

        int lineFail = LinearProgram.Solve(orcaLines, maxSpeed_, maxSpeed_ * maxSpeed_, prefVelocity_, false, ref newVelocity_);
        if (lineFail < orcaLines.Count)
            LinearProgram.SolveLeastBad(orcaLines, numObstLines, lineFail, maxSpeed_, projLines, ref newVelocity_);
    }

    /// <summary>
    /// Shortcut for an agent that stands, wants to stand, has no obstacle nearby, and can't be reached by another agent within the time
    /// horizon. No line would change its velocity. Returns false in borderline cases, so that the lines decide.
    /// </summary>
    private bool CanKeepStanding()
    {
        if (!prefVelocity_.isZero || !velocity_.isZero || obstacleNeighbors_!.Count > 0)
            return false;
        foreach ((double distSq, Agent other) in agentNeighbors_!)
        {
            double reach = radius_ + other.radius_;
            if (!other.velocity_.isZero)
                reach += RVOMath.abs(other.velocity_) * timeHorizon_;
            if (distSq <= RoundingMargin * reach * reach)
                return false;
        }
        return true;
    }

    private void AddObstacleLines()
    {
        double invTimeHorizonObst = 1.0 / timeHorizonObst_;
        List<KeyValuePair<double, Obstacle>> neighbors = obstacleNeighbors_!;
        for (int i = 0; i < neighbors.Count; i++)
        {
            Obstacle obstacle = neighbors[i].Value;
            if ((obstacle.groundLayerBit_ & groundLayerBit_) == groundLayerBit_)
                AddObstacleLine(obstacle, invTimeHorizonObst);
        }
    }

    private void AddObstacleLine(Obstacle obstacle1, double invTimeHorizonObst)
    {
        Obstacle obstacle2 = obstacle1.next_;
        Vector2 relativePosition1 = obstacle1.point_ - pos;
        Vector2 relativePosition2 = obstacle2.point_ - pos;
        if (IsCovered(invTimeHorizonObst * relativePosition1, invTimeHorizonObst * relativePosition2, invTimeHorizonObst * radius_))
            return;

        double distSq1 = RVOMath.absSq(relativePosition1);
        double distSq2 = RVOMath.absSq(relativePosition2);
        double radiusSq = RVOMath.sqr(radius_);
        Vector2 obstacleVector = obstacle2.point_ - obstacle1.point_;
        double s = (-relativePosition1 * obstacleVector) / RVOMath.absSq(obstacleVector);
        double distSqLine = RVOMath.absSq(-relativePosition1 - s * obstacleVector);

        // In the next three cases the agent touches a corner or the edge already. A line through zero velocity keeps it from moving further
        // in.
        if (s < 0.0 && distSq1 <= radiusSq)
        {
            if (obstacle1.convex_)
                orcaLines.Add(new Line(RVOMath.normalize(new Vector2(-relativePosition1.y_, relativePosition1.x_)), Vector2.ZERO));
            return;
        }
        if (s > 1.0 && distSq2 <= radiusSq)
        {
            // An edge adds lines only for agents on its right side. If the agent is on the right side of the next edge, which starts at
            // this corner, that edge adds the line.
            if (obstacle2.convex_ && RVOMath.det(relativePosition2, obstacle2.direction_) >= 0.0)
                orcaLines.Add(new Line(RVOMath.normalize(new Vector2(-relativePosition2.y_, relativePosition2.x_)), Vector2.ZERO));
            return;
        }
        if (s >= 0.0 && s <= 1.0 && distSqLine <= radiusSq)
        {
            orcaLines.Add(new Line(-obstacle1.direction_, Vector2.ZERO));
            return;
        }

        // The two sides ("legs") of the cone of forbidden velocities. The cone has no tip, because slow movements don't reach the obstacle
        // within the time horizon. The cutoff line closes it there. If the agent stands in line with the edge, both legs start at the
        // corner that is nearer to it.
        Vector2 leftLegDirection;
        Vector2 rightLegDirection;
        if (s < 0.0 && distSqLine <= radiusSq)
        {
            if (!obstacle1.convex_)
                return;
            obstacle2 = obstacle1;
            leftLegDirection = LeftLeg(relativePosition1, distSq1, radius_, radiusSq);
            rightLegDirection = RightLeg(relativePosition1, distSq1, radius_, radiusSq);
        }
        else if (s > 1.0 && distSqLine <= radiusSq)
        {
            if (!obstacle2.convex_)
                return;
            obstacle1 = obstacle2;
            leftLegDirection = LeftLeg(relativePosition2, distSq2, radius_, radiusSq);
            rightLegDirection = RightLeg(relativePosition2, distSq2, radius_, radiusSq);
        }
        else
        {
            leftLegDirection = obstacle1.convex_ ? LeftLeg(relativePosition1, distSq1, radius_, radiusSq) : -obstacle1.direction_;
            rightLegDirection = obstacle2.convex_ ? RightLeg(relativePosition2, distSq2, radius_, radiusSq) : obstacle1.direction_;
        }

        // If a leg would point into the neighbouring edge, it follows that edge instead. No line is added for such a leg, because the
        // neighbouring edge adds its own.
        bool isLeftLegForeign = false;
        bool isRightLegForeign = false;
        Obstacle leftNeighbor = obstacle1.previous_;
        if (obstacle1.convex_ && RVOMath.det(leftLegDirection, -leftNeighbor.direction_) >= 0.0)
        {
            leftLegDirection = -leftNeighbor.direction_;
            isLeftLegForeign = true;
        }
        if (obstacle2.convex_ && RVOMath.det(rightLegDirection, obstacle2.direction_) <= 0.0)
        {
            rightLegDirection = obstacle2.direction_;
            isRightLegForeign = true;
        }

        Vector2 leftCutoff = invTimeHorizonObst * (obstacle1.point_ - pos);
        Vector2 rightCutoff = invTimeHorizonObst * (obstacle2.point_ - pos);
        Vector2 cutoffVector = rightCutoff - leftCutoff;
        bool sameCorner = ReferenceEquals(obstacle1, obstacle2);

        double t = sameCorner ? 0.5 : ((velocity_ - leftCutoff) * cutoffVector) / RVOMath.absSq(cutoffVector);
        double tLeft = (velocity_ - leftCutoff) * leftLegDirection;
        double tRight = (velocity_ - rightCutoff) * rightLegDirection;

        if ((t < 0.0 && tLeft < 0.0) || (sameCorner && tLeft < 0.0 && tRight < 0.0))
        {
            AddCutoffCircleLine(leftCutoff, invTimeHorizonObst);
            return;
        }
        if (t > 1.0 && tRight < 0.0)
        {
            AddCutoffCircleLine(rightCutoff, invTimeHorizonObst);
            return;
        }

        // Add a line for the border of the forbidden velocities that is nearest to the current velocity: the cutoff line, the left leg or
        // the right leg.
        double distSqCutoff =
            t < 0.0 || t > 1.0 || sameCorner ? double.PositiveInfinity : RVOMath.absSq(velocity_ - (leftCutoff + t * cutoffVector));
        double distSqLeft = tLeft < 0.0 ? double.PositiveInfinity : RVOMath.absSq(velocity_ - (leftCutoff + tLeft * leftLegDirection));
        double distSqRight = tRight < 0.0 ? double.PositiveInfinity : RVOMath.absSq(velocity_ - (rightCutoff + tRight * rightLegDirection));

        if (distSqCutoff <= distSqLeft && distSqCutoff <= distSqRight)
            AddLegLine(-obstacle1.direction_, leftCutoff, invTimeHorizonObst);
        else if (distSqLeft <= distSqRight)
        {
            if (!isLeftLegForeign)
                AddLegLine(leftLegDirection, leftCutoff, invTimeHorizonObst);
        }
        else if (!isRightLegForeign)
            AddLegLine(-rightLegDirection, rightCutoff, invTimeHorizonObst);
    }

    /// <summary>Returns true if one of the lines already keeps the agent away from the edge between these two points.</summary>
    private bool IsCovered(Vector2 end1, Vector2 end2, double radius)
    {
        for (int j = 0; j < orcaLines.Count; j++)
        {
            Line line = orcaLines[j];
            if (
                RVOMath.det(end1 - line.point, line.direction) - radius >= -RVOMath.RVO_EPSILON
                && RVOMath.det(end2 - line.point, line.direction) - radius >= -RVOMath.RVO_EPSILON
            )
                return true;
        }
        return false;
    }

    private static double LegLength(double distSq, double radiusSq)
    {
        double difference = distSq - radiusSq;
        return difference <= 0.0 ? 0.0 : Math.Sqrt(difference);
    }

    private static Vector2 LeftLeg(Vector2 relative, double distSq, double radius, double radiusSq)
    {
        double leg = LegLength(distSq, radiusSq);
        return new Vector2(relative.x_ * leg - relative.y_ * radius, relative.x_ * radius + relative.y_ * leg) / distSq;
    }

    private static Vector2 RightLeg(Vector2 relative, double distSq, double radius, double radiusSq)
    {
        double leg = LegLength(distSq, radiusSq);
        return new Vector2(relative.x_ * leg + relative.y_ * radius, -relative.x_ * radius + relative.y_ * leg) / distSq;
    }

    private void AddCutoffCircleLine(Vector2 cutoff, double invTimeHorizonObst)
    {
        Vector2 unitW = RVOMath.normalize(velocity_ - cutoff);
        orcaLines.Add(new Line(new Vector2(unitW.y_, -unitW.x_), cutoff + radius_ * invTimeHorizonObst * unitW));
    }

    private void AddLegLine(Vector2 direction, Vector2 cutoff, double invTimeHorizonObst) =>
        orcaLines.Add(new Line(direction, cutoff + radius_ * invTimeHorizonObst * new Vector2(-direction.y_, direction.x_)));

    private void AddAgentLines(double timeStep)
    {
        double invTimeHorizon = 1.0 / timeHorizon_;
        bool hasOwnWay = false;
        Vector2 ownWay = default;
        List<KeyValuePair<double, Agent>> neighbors = agentNeighbors_!;
        for (int i = 0; i < neighbors.Count; i++)
        {
            Agent other = neighbors[i].Value;
            Vector2 relativePosition = other.pos - pos;
            Vector2 relativeVelocity = velocity_ - other.velocity_;
            double distSq = RVOMath.absSq(relativePosition);
            double combinedRadius = radius_ + other.radius_;
            double combinedRadiusSq = RVOMath.sqr(combinedRadius);

            Vector2 direction;
            Vector2 u;
            double share = 0.5;
            if (distSq > combinedRadiusSq)
            {
                if (other.mass_ > mass_)
                    share = ShareOfLighter;
                Vector2 w = AwayFromCutoff(relativeVelocity, invTimeHorizon * relativePosition);
                double wLengthSq = RVOMath.absSq(w);
                double dotProduct = w * relativePosition;
                if (dotProduct < 0.0 && RVOMath.sqr(dotProduct) > combinedRadiusSq * wLengthSq)
                {
                    (direction, u) = FromCutoffCircle(w, combinedRadius * invTimeHorizon);
                }
                else
                {
                    bool isLeftLegNearer = RVOMath.det(relativePosition, w) > 0.0;
                    direction = isLeftLegNearer
                        ? LeftLeg(relativePosition, distSq, combinedRadius, combinedRadiusSq)
                        : -RightLeg(relativePosition, distSq, combinedRadius, combinedRadiusSq);
                    u = relativeVelocity * direction * direction - relativeVelocity;
                }
            }
            else
            {
                if (distSq == 0.0)
                {
                    // If the other agent is at exactly the same position, it is treated as if it stood at a distance of 1, in a direction
                    // that depends on this agent's id. The direction is rounded to float, because the last bits of a double can differ
                    // between machines.
                    if (!hasOwnWay)
                    {
                        ownWay = new Vector2((float)Math.Sin(id_ / 728.0), (float)Math.Cos(id_ / 728.0));
                        hasOwnWay = true;
                    }
                    relativePosition = ownWay;
                }
                double invTimeStep = 1.0 / timeStep;
                (direction, u) = FromCutoffCircle(
                    AwayFromCutoff(relativeVelocity, invTimeStep * relativePosition),
                    combinedRadius * invTimeStep
                );
            }
            orcaLines.Add(new Line(direction, velocity_ + share * u));
        }
    }

    private static Vector2 AwayFromCutoff(Vector2 relativeVelocity, Vector2 cutoff)
    {
        Vector2 w = relativeVelocity - cutoff;
        return w.isZero ? relativeVelocity - 1.01 * cutoff : w;
    }

    private static (Vector2 Direction, Vector2 Change) FromCutoffCircle(Vector2 w, double cutoffRadius)
    {
        double wLength = RVOMath.abs(w);
        Vector2 unitW = w / wLength;
        return (new Vector2(unitW.y_, -unitW.x_), (cutoffRadius - wLength) * unitW);
    }
}
